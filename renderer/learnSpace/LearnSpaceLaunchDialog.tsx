/*
 * Draws the launch status it is given and keeps no state of its own. A status opens the dialog and
 * null closes it. Once the status is marked as delayed, a notice and a button to hide the dialog
 * appear, and that button calls the same onDismiss as the dialog's own closing.
 */
import { useId } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { BrandMark } from '../kit/BrandMark';
import { Modal } from '../kit/Modal';
import { useTexts } from '../kit/texts/texts';
import styles from './LearnSpaceLaunchDialog.module.css';
import type { LearnSpaceLaunchStatus } from './useLearnSpaceLaunch';

interface LearnSpaceLaunchDialogProps {
  readonly status: LearnSpaceLaunchStatus | null;
  readonly onDismiss: () => void;
}

/** Stands there while the virtual classroom starts; after a while it can be hidden. */
export function LearnSpaceLaunchDialog({ status, onDismiss }: LearnSpaceLaunchDialogProps) {
  const t = useTexts();
  // One id serves as the stem for both the heading and the room, which name and describe the
  // dialog.
  const id = useId();
  // The status paragraph is there from the start, still empty, so that screen readers announce the
  // notice when its text comes in.
  return (
    <Modal
      open={status !== null}
      labelledBy={`${id}heading`}
      describedBy={`${id}room`}
      className={styles.dialog}
      closedBy="closerequest"
      onClose={onDismiss}
    >
      <div className={styles.card}>
        <span className={styles.mark}>
          <BrandMark size={60} />
          <span className={styles.lit}>
            <BrandMark size={60} />
          </span>
        </span>
        <h2 id={`${id}heading`}>{t('courses.learnSpaceStarting')}</h2>
        <p id={`${id}room`}>{status?.title}</p>
        <p className={styles.delay} role="status">
          {status?.delayed && t('courses.learnSpaceDelayed')}
        </p>
        <div className={styles.actions}>
          {status?.delayed && (
            <ActionButton type="button" className="btn-sm" onClick={onDismiss}>
              {t('courses.learnSpaceHide')}
            </ActionButton>
          )}
        </div>
      </div>
    </Modal>
  );
}
