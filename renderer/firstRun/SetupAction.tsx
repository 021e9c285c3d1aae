import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';

interface SetupActionProps {
  readonly label: string;
  /** What it is for, where others are called the same; only said. */
  readonly about?: string;
  readonly icon?: IconName;
  readonly action: () => void;
  /** The likeliest next step. */
  readonly primary?: boolean;
  readonly disabled?: boolean;
  /** Something runs, and nothing else may begin. */
  readonly busy: boolean;
}

/** A button of the setup. */
export const SetupAction = ({
  label,
  about,
  icon,
  action,
  primary = false,
  disabled = false,
  busy,
}: SetupActionProps) => (
  <ActionButton
    type="button"
    className={primary ? 'btn-primary' : undefined}
    disabled={busy || disabled}
    aria-label={about === undefined ? undefined : `${label}: ${about}`}
    // The second press of a double click was meant for the step that the first one has left.
    onClick={({ detail }) => detail < 2 && action()}
  >
    {icon && <Icon name={icon} />}
    {label}
  </ActionButton>
);
