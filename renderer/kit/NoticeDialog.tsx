/*
 * Shows a modal notice around the caller's content, with a close button in its head and a done
 * button below. Both close the native dialog through a shared ref, and Modal then reports the
 * closing to the caller, just as it does after Escape. The caller must turn open to false in
 * onClose: Modal opens the dialog when its content mounts, so a notice left at true would not come
 * up again.
 */
import { useId, useRef, type ReactNode } from 'react';
import { ActionButton } from './ActionButton';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import type { IconName } from './icons';
import { Modal } from './Modal';
import './NoticeDialog.css';
import { useTexts } from './texts/texts';
import { classWords } from './classWords';

interface NoticeDialogProps {
  readonly open: boolean;
  readonly className?: string | undefined;
  /** The icon that stands for the whole notice. */
  readonly mark: IconName;
  readonly title: string;
  readonly lead: string;
  /** The lead also describes the dialog to assistive technology. */
  readonly describedByLead?: boolean | undefined;
  readonly doneLabel: string;
  /** Runs on every closing. */
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** Tells something that needs no answer. */
export function NoticeDialog({
  open,
  className,
  mark,
  title,
  lead,
  describedByLead = false,
  doneLabel,
  onClose,
  children,
}: NoticeDialogProps) {
  const t = useTexts();
  const dialog = useRef<HTMLDialogElement>(null);
  // Heading and lead add their own suffix to this id, which keeps several notices on one page
  // apart.
  const id = useId();
  // Calling onClose here too would run it twice, as the dialog's close event already leads to it.
  const close = () => dialog.current?.close();
  return (
    <Modal
      open={open}
      labelledBy={`${id}title`}
      describedBy={describedByLead ? `${id}lead` : undefined}
      className={classWords('notice-dialog', className)}
      ref={dialog}
      onClose={onClose}
    >
      <header>
        <Icon name={mark} size={28} />
        <div>
          <h2 id={`${id}title`}>{title}</h2>
          <p id={`${id}lead`}>{lead}</p>
        </div>
        <IconButton icon="close" label={t('common.close')} title={t('common.closeHint')} onClick={close} />
      </header>
      <div className="notice-body">{children}</div>
      <footer>
        <ActionButton type="button" className="btn-primary" onClick={close}>
          {doneLabel}
        </ActionButton>
      </footer>
    </Modal>
  );
}
