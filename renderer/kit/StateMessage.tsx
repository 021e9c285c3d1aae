import { ActionButton } from './ActionButton';
import { classWords } from './classWords';
import { Icon } from './Icon';
import type { IconName } from './icons';
import { goOnAtHeading } from './page/focusHeading';
import './StateMessage.css';

interface StateMessageProps {
  readonly icon: IconName;
  readonly text: string;
  readonly detail?: string | undefined;
  readonly tone?: 'error' | undefined;
  readonly action?: { readonly label: string; readonly onClick: () => void } | undefined;
  readonly autoFocusAction?: boolean | undefined;
}

/** Stands where there is nothing to show, and says why. */
export const StateMessage = ({ icon, text, detail, tone, action, autoFocusAction = false }: StateMessageProps) => (
  <div className={classWords('state-message', tone && `is-${tone}`)} role={tone === 'error' ? 'alert' : undefined}>
    <Icon name={icon} size={28} />
    <strong>{text}</strong>
    {detail && <p>{detail}</p>}
    {action && (
      // What it does often brings something else in the place of this message.
      <ActionButton type="button" autoFocus={autoFocusAction} onClick={() => goOnAtHeading(action.onClick)}>
        {action.label}
      </ActionButton>
    )}
  </div>
);
