/*
 * Shows a titled panel with a close button in a modal, around whatever children it is given. The
 * outer component holds the id that links the modal to its heading, while the inner one takes the
 * focus to the close button. Whether it is open is up to the parent, which has to react to
 * `onClose`.
 */
import { useEffect, useId, useRef, type ReactNode } from 'react';
import { IconButton } from '../../kit/IconButton';
import { Modal } from '../../kit/Modal';
import styles from './QuestionDrawer.module.css';

interface QuestionDrawerProps {
  readonly open: boolean;
  readonly title: string;
  readonly closeLabel: string;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** The list of questions in a window that has no room for it beside the question. */
export function QuestionDrawer({ open, onClose, ...content }: QuestionDrawerProps) {
  const id = useId();
  return (
    <Modal open={open} labelledBy={id} className={styles.drawer} onClose={onClose}>
      <Content {...content} headingId={id} onClose={onClose} />
    </Modal>
  );
}

interface ContentProps extends Omit<QuestionDrawerProps, 'open'> {
  readonly headingId: string;
}

function Content({ title, closeLabel, headingId, onClose, children }: ContentProps) {
  const close = useRef<HTMLButtonElement>(null);
  // Runs on mount only, so later renders do not pull the focus away from the list.
  useEffect(() => close.current?.focus(), []);
  return (
    <div className={styles.content}>
      <header className={styles.head}>
        <h2 id={headingId}>{title}</h2>
        <IconButton ref={close} icon="close" label={closeLabel} onClick={onClose} />
      </header>
      {children}
    </div>
  );
}
