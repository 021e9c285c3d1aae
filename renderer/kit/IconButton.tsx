import type { ReactNode } from 'react';
import { ActionButton, type ActionButtonProps } from './ActionButton';
import { BusyIcon } from './BusyIcon';
import { classWords } from './classWords';
import type { IconName } from './icons';

export interface IconButtonProps extends ActionButtonProps {
  readonly icon: IconName;
  /** The accessible name, and the tooltip when there is no title. */
  readonly label: string;
  /** Shows that its work runs; it still answers a press unless it is disabled. */
  readonly busy?: boolean | undefined;
  /** A toggle that is on. */
  readonly active?: boolean | undefined;
  readonly size?: 'sm' | undefined;
  /** Text after the icon. */
  readonly children?: ReactNode | undefined;
}

/** A square button without fill around one icon. */
export function IconButton({
  icon,
  label,
  title = label,
  busy = false,
  active = false,
  size,
  className,
  children,
  ...rest
}: IconButtonProps) {
  return (
    <ActionButton
      type="button"
      title={title}
      aria-label={label}
      aria-busy={busy}
      className={classWords('btn btn-ghost btn-icon', size === 'sm' && 'btn-sm', active && 'is-active', className)}
      {...rest}
    >
      <BusyIcon busy={busy} icon={icon} />
      {children}
    </ActionButton>
  );
}
