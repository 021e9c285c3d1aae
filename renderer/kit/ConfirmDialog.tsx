/*
 * Shows a question in a modal dialog and turns its closing into one callback. The buttons do not
 * run the callbacks themselves: they close the dialog with a word for the choice, and `answer`
 * acts on the word that `Modal` hands back. Closing by a button and closing in some other way thus
 * take the same path. `Question` draws the content and measures the time since it was mounted.
 */
import { useId, useRef, useState, type ReactNode } from 'react';
import { ActionButton } from './ActionButton';
import { Badge } from './Badge';
import './ConfirmDialog.css';
import type { IconName } from './icons';
import { Modal } from './Modal';
import { useTexts } from './texts/texts';

export interface ConfirmDialogProps {
  readonly open: boolean;
  readonly icon: IconName;
  readonly title: string;
  /** What follows from the answer. */
  readonly children?: ReactNode;
  readonly confirmLabel: string;
  readonly cancelLabel?: string | undefined;
  readonly tone?: 'primary' | 'danger' | undefined;
  /** A second way to go on. */
  readonly alternative?: { readonly label: string; readonly onSelect: () => void } | undefined;
  /** So long after the opening, in milliseconds, a press on confirm does not count. */
  readonly guardMs?: number | undefined;
  readonly confirmDisabled?: boolean | undefined;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

/** Asks before something happens. Each closing runs exactly one of the callbacks. */
export function ConfirmDialog({ open, title, onConfirm, onCancel, alternative, ...rest }: ConfirmDialogProps) {
  const dialog = useRef<HTMLDialogElement>(null);
  // Ties the dialog to its heading and, with "body" added, to its text; the ids in `Question` have
  // to be built the same way.
  const heading = useId();

  // Whatever is not a known choice counts as cancelling, so a closing without an answer cannot
  // confirm. The same holds for "alternative" when none was given.
  const answer = (choice: string) => {
    if (choice === 'confirm') onConfirm();
    else if (choice === 'alternative' && alternative) alternative.onSelect();
    else onCancel();
  };

  return (
    <Modal
      open={open}
      labelledBy={heading}
      describedBy={`${heading}body`}
      className="confirm-dialog"
      ref={dialog}
      onClose={answer}
    >
      <Question
        {...rest}
        heading={heading}
        title={title}
        alternative={alternative?.label}
        onAnswer={(choice) => dialog.current?.close(choice)}
      />
    </Modal>
  );
}

/**
 * The content gets no callbacks of the caller, just `onAnswer`, and of the alternative only its
 * label.
 */
interface QuestionProps extends Omit<ConfirmDialogProps, 'open' | 'onConfirm' | 'onCancel' | 'alternative'> {
  readonly heading: string;
  readonly alternative: string | undefined;
  readonly onAnswer: (choice: 'confirm' | 'alternative' | 'cancel') => void;
}

function Question({
  icon,
  title,
  heading,
  children,
  confirmLabel,
  cancelLabel,
  tone = 'primary',
  alternative,
  guardMs = 0,
  confirmDisabled = false,
  onAnswer,
}: QuestionProps) {
  const t = useTexts();
  // Taken once at mounting; later renders keep it, so new props do not start the guard time again.
  const [openedAt] = useState(() => performance.now());
  const confirm = () => {
    // With a guard of 500, a press after 300 ms is dropped and one after 500 ms counts. This keeps
    // a double click that opened the dialog from confirming it too. The default of 0 lets each
    // press through.
    if (performance.now() - openedAt >= guardMs) onAnswer('confirm');
  };
  // The focus starts on cancel, so an Enter pressed too soon does no harm. Each button states its
  // type, because `ActionButton` would otherwise submit a form around it.
  return (
    <>
      <div className="dialog-body">
        <Badge tint={tone === 'danger' ? 'red' : 'indigo'} icon={icon} />
        <div>
          <h2 id={heading}>{title}</h2>
          <div id={`${heading}body`}>{children}</div>
        </div>
      </div>
      <footer>
        <ActionButton type="button" autoFocus onClick={() => onAnswer('cancel')}>
          {cancelLabel ?? t('common.cancel')}
        </ActionButton>
        {alternative && (
          <ActionButton type="button" onClick={() => onAnswer('alternative')}>
            {alternative}
          </ActionButton>
        )}
        <ActionButton type="button" className={`btn-${tone}`} disabled={confirmDisabled} onClick={confirm}>
          {confirmLabel}
        </ActionButton>
      </footer>
    </>
  );
}
