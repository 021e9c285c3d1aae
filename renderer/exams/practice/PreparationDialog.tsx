/*
 * One dialog with two faces: first it asks whether the questions may be loaded, then, while
 * running is set, it shows the progress of that. The owner holds both states and does the work;
 * the dialog reports confirm, stop and close. Leaving means something different in each face, so
 * the cancel button, the modal's own closing and Escape all have to follow the running flag.
 */
import { useId, useLayoutEffect, useRef } from 'react';
import type { PracticeProgress } from '../../../bridge/practice';
import { ActionButton } from '../../kit/ActionButton';
import { Badge } from '../../kit/Badge';
import { BusyIcon } from '../../kit/BusyIcon';
import '../../kit/ConfirmDialog.css';
import { Modal } from '../../kit/Modal';
import { topmostDialog } from '../../kit/page/dialogs';
import { useWindowKeys } from '../../kit/page/useWindowKeys';
import { Progress } from '../../kit/Progress';
import { useTexts } from '../../kit/texts/texts';
import styles from './PreparationDialog.module.css';

interface PreparationDialogProps {
  readonly open: boolean;
  readonly running: boolean;
  /**
   * Null until there is something to report; Reading then shows the table phase without a
   * percentage.
   */
  readonly progress: PracticeProgress | null;
  /** How many questions are still to be read; unknown before the evaluation is. */
  readonly missing: number | undefined;
  readonly onPrepare: () => void;
  readonly onStop: () => void;
  readonly onClose: () => void;
}

/** Asks whether the platform's pages are to be read, and then shows how far that is. */
export function PreparationDialog(props: PreparationDialogProps) {
  const { open, running, progress, missing, onPrepare, onStop, onClose } = props;
  const t = useTexts();
  const id = useId();
  const dialog = useRef<HTMLDialogElement>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  // Shared by the cancel button and the modal: before the start it closes the dialog, during the
  // work it asks for a stop and leaves the closing to the owner.
  const leave = running ? onStop : onClose;
  // While it runs, the browser closes nothing by itself: Escape stops the preparation.
  useWindowKeys(open && running, (event) => {
    // The listener sits on the window, so it also hears keys meant for a dialog lying above this
    // one. Only when this dialog is topmost does Escape stop the work.
    if (event.key !== 'Escape' || topmostDialog() !== dialog.current) return;
    event.preventDefault();
    onStop();
  });
  // The button that began it can no longer have the focus.
  useLayoutEffect(() => {
    // Confirming disables the button that was just pressed. The heading takes the focus instead,
    // which its tabIndex of -1 permits without adding a tab stop.
    if (running) heading.current?.focus();
  }, [running]);
  return (
    <Modal
      open={open}
      ref={dialog}
      labelledBy={id}
      describedBy={running ? undefined : `${id}body`}
      closedBy={running ? 'none' : 'any'}
      onClose={leave}
    >
      <div className="dialog-body">
        <Badge tint="indigo" icon="practice" />
        <div>
          <h2 id={id} ref={heading} tabIndex={-1}>
            {t(running ? 'practice.prepare.running' : 'practice.prepare.title')}
          </h2>
          <div id={`${id}body`}>
            {running ? (
              <div className={styles.reading}>
                <Reading progress={progress} />
              </div>
            ) : (
              <>
                <p>{t('practice.prepare.text')}</p>
                <p>
                  {missing === undefined
                    ? t('practice.prepare.unknown')
                    : t('practice.prepare.count', { count: missing })}
                </p>
                <p>{t('practice.prepare.readOnly')}</p>
              </>
            )}
          </div>
        </div>
      </div>
      <footer>
        <ActionButton type="button" autoFocus onClick={leave}>
          {t('common.cancel')}
        </ActionButton>
        <ActionButton type="button" className="btn-primary" disabled={running} onClick={onPrepare}>
          <BusyIcon busy={running} icon="download" />
          {t('practice.prepare.confirm')}
        </ActionButton>
      </footer>
    </Modal>
  );
}

function Reading({ progress }: Pick<PreparationDialogProps, 'progress'>) {
  const t = useTexts();
  const { phase, done, total } = progress ?? { phase: 'table', done: 0, total: 0 };
  // A total of 0 would make the division below NaN, so the bar then has no percentage. With 1 of 3
  // done it shows 33 percent while the text names question 2, the one in progress; at 3 of 3 the
  // minimum keeps the text at 3 instead of 4.
  const isCounted = phase === 'questions' && total > 0;
  return (
    <Progress label={t('practice.prepare.running')} percent={isCounted ? Math.round((done / total) * 100) : undefined}>
      {isCounted
        ? t('practice.prepare.progress', { done: Math.min(total, done + 1), total })
        : t('practice.prepare.table')}
    </Progress>
  );
}
