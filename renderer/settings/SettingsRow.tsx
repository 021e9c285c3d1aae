import { cloneElement, isValidElement, useId, type ReactElement, type ReactNode } from 'react';
import { ActionButton, type ActionButtonProps } from '../kit/ActionButton';
import { classWords } from '../kit/classWords';
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';
import styles from './SettingsRow.module.css';

interface SettingsRowProps {
  readonly icon: IconName | ReactElement;
  readonly label: string;
  readonly hint?: ReactNode;
  /** The hint says that something failed. */
  readonly failed?: boolean;
  /** The id of the hint, for the control that it explains. */
  readonly hintId?: string;
  /** Its words follow something that is under way, and are read out. */
  readonly live?: boolean;
  /** What changes the setting. */
  readonly children?: ReactNode;
}

/** One setting: what it is, and the way to change it. */
export function SettingsRow({ icon, label, hint, failed = false, hintId, live, children }: SettingsRowProps) {
  const labelId = useId();
  // "Prüfen" alone does not say what is looked for. Other controls have the setting's name themselves.
  const control =
    isValidElement<ActionButtonProps>(children) && children.type === ActionButton
      ? cloneElement(children, { 'aria-describedby': labelId })
      : children;
  return (
    <div className={styles.row} role={live ? 'status' : undefined}>
      {typeof icon === 'string' ? <Icon name={icon} size={18} /> : icon}
      <div className={styles.words}>
        <strong id={labelId}>{label}</strong>
        {hint && (
          <p id={hintId} className={classWords(failed && styles.failed)} role={hintId ? 'status' : undefined}>
            {hint}
          </p>
        )}
      </div>
      {control && <div className={styles.control}>{control}</div>}
    </div>
  );
}
