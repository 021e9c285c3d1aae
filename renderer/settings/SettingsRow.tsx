import type { ReactElement, ReactNode } from 'react';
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
export const SettingsRow = ({ icon, label, hint, failed = false, hintId, live, children }: SettingsRowProps) => (
  <div className={styles.row} role={live ? 'status' : undefined}>
    {typeof icon === 'string' ? <Icon name={icon} size={18} /> : icon}
    <div className={styles.words}>
      <strong>{label}</strong>
      {hint && (
        <p id={hintId} className={classWords(failed && styles.failed)} role={hintId ? 'status' : undefined}>
          {hint}
        </p>
      )}
    </div>
    {children && <div className={styles.control}>{children}</div>}
  </div>
);
