import { useId, type ReactNode } from 'react';
import type { IconName } from '../kit/icons';
import styles from './Choice.module.css';
import { useOnSettingsPage } from './saveStates';
import { SettingsRow } from './SettingsRow';

interface ChoiceProps {
  readonly icon: IconName;
  readonly label: string;
  readonly hint: string;
  readonly children: ReactNode;
}

/** Something to choose: a row with its explanation on the page, a captioned group in the dialog. */
export function Choice({ icon, label, hint, children }: ChoiceProps) {
  const caption = useId();
  if (useOnSettingsPage()) {
    return (
      <SettingsRow icon={icon} label={label} hint={hint}>
        {children}
      </SettingsRow>
    );
  }
  return (
    <div className={styles.group} role="group" aria-labelledby={caption}>
      <strong id={caption}>{label}</strong>
      {children}
    </div>
  );
}
