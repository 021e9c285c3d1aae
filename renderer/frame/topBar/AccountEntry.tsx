/*
 * Draws the button to the settings, with the initials of the account or, while that is null, the
 * settings symbol.
 */
import { Hint } from '../../kit/Hint';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import type { NavAccount } from '../sidebar/navAccount';
import './AccountEntry.css';

interface AccountEntryProps {
  readonly account: NavAccount | null;
  readonly onOpenSettings: () => void;
}

/** Who is signed in, and the way to the settings. */
export function AccountEntry({ account, onOpenSettings }: AccountEntryProps) {
  const t = useTexts();
  // Without an account only the title is left, so neither the tooltip nor the accessible name ends
  // in a separator.
  const told = [t('settings.title'), ...(account ? [account.name] : [])];
  return (
    <Hint text={told.join(' · ')}>
      <button type="button" className="account-entry" aria-label={told.join(', ')} onClick={onOpenSettings}>
        {account ? account.initials : <Icon name="settings" />}
      </button>
    </Hint>
  );
}
