import type { KeyboardEvent, ReactNode } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import styles from './ChatSidebar.module.css';

interface ConfirmationProps {
  readonly label: string;
  readonly cancel: string;
  readonly confirm: string;
  readonly onCancel: () => void;
  readonly onConfirm: () => void;
  readonly children: ReactNode;
}

/** Asks in the list itself whether to delete. */
export function Confirmation({ label, cancel, confirm, onCancel, onConfirm, children }: ConfirmationProps) {
  const leave = (event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    onCancel();
  };
  return (
    <div className={styles.question} role="group" aria-label={label} onKeyDown={leave}>
      {children}
      <div className={styles.answers}>
        <ActionButton type="button" className="btn-sm" autoFocus onClick={onCancel}>
          {cancel}
        </ActionButton>
        <ActionButton type="button" className="btn-danger btn-sm" onClick={onConfirm}>
          {confirm}
        </ActionButton>
      </div>
    </div>
  );
}
