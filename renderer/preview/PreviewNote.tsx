import type { ReactNode } from 'react';
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';
import styles from './Preview.module.css';

/** What one should know about the preview below it. */
export const PreviewNote = ({ icon, children }: { readonly icon: IconName; readonly children: ReactNode }) => (
  <p className={styles.note} role="note">
    <Icon name={icon} />
    {children}
  </p>
);
