/*
 * Shows the question navigator inside a modal with its own heading and close button. The outer
 * component decides whether there is a state to show and ties the modal to its heading; the inner
 * one draws the content and places the focus. Choosing a question only reports the target, so
 * closing the drawer afterwards is up to the owner.
 */
import { useEffect, useId, useRef } from 'react';
import type { NavigationTarget, QuestionState } from '../../../bridge/player';
import { IconButton } from '../../kit/IconButton';
import { Modal } from '../../kit/Modal';
import { useTexts } from '../../kit/texts/texts';
import styles from './QuestionDrawer.module.css';
import { QuestionNavigator } from './QuestionNavigator';

interface QuestionDrawerProps {
  readonly open: boolean;
  readonly state: QuestionState | undefined;
  readonly locked: boolean;
  readonly onNavigate: (target: NavigationTarget) => void;
  readonly onClose: () => void;
}

/** The list of questions in a window that has no room for it beside the question. */
export function QuestionDrawer({ open, state, ...list }: QuestionDrawerProps) {
  // Shared by the modal's `labelledBy` and the heading's `id`, which must match for the dialog to
  // have a name.
  const id = useId();
  return (
    <Modal open={open && state !== undefined} labelledBy={id} className={styles.drawer} onClose={list.onClose}>
      {state && <Content {...list} state={state} headingId={id} />}
    </Modal>
  );
}

interface ContentProps extends Omit<QuestionDrawerProps, 'open'> {
  readonly state: QuestionState;
  readonly headingId: string;
}

function Content({ state, headingId, locked, onNavigate, onClose }: ContentProps) {
  const t = useTexts();
  const close = useRef<HTMLButtonElement>(null);
  // The empty dependency list moves the focus once per mount. Run after each render, it would pull
  // the focus off the list whenever the state changed.
  useEffect(() => close.current?.focus(), []);
  return (
    <div className={styles.content}>
      <header className={styles.head}>
        <h2 id={headingId}>{t('examPlayer.questions')}</h2>
        <IconButton ref={close} icon="close" label={t('examPlayer.drawerClose')} onClick={onClose} />
      </header>
      <QuestionNavigator state={state} locked={locked} onNavigate={onNavigate} />
    </div>
  );
}
