import { useCallback, useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react';
import { textFields } from '../../kit/page/textFields';
import { useArrowKeys } from '../../kit/page/useArrowKeys';
import { useBackNavigation } from '../../kit/page/useBackNavigation';

interface Identified {
  readonly id: string;
}

interface Options<Mail extends Identified> {
  /** Holds the list and the reader. */
  readonly panel: RefObject<HTMLElement | null>;
  readonly listHeading: RefObject<HTMLElement | null>;
  /** The mailbox is on screen, and asks nothing. */
  readonly enabled: boolean;
  /** The mails as the list shows them. */
  readonly inOrder: () => readonly Mail[];
  readonly openId: string | null | undefined;
  /** The open mail's text has come. */
  readonly hasText: boolean;
  /** Counts the changes after which the open mail is gone. */
  readonly changes: number;
  /** Stays the same, as the rows of a long list want it. */
  readonly onOpen: (mail: Mail) => void;
  readonly onClose: () => void;
}

/** Leads whoever uses the keyboard from the list into a mail and back. Gives what a row and the reader call. */
export function useMailKeys<Mail extends Identified>(options: Options<Mail>) {
  const { panel, listHeading, enabled, inOrder, openId, hasText, changes, onOpen, onClose } = options;
  const rowOf = (id: string) => panel.current?.querySelector<HTMLElement>(`[data-mail-id="${CSS.escape(id)}"]`);
  const close = () => {
    onClose();
    // The list may only now get its place back.
    if (openId) requestAnimationFrame(() => rowOf(openId)?.focus());
  };
  // After a change, whoever reads the screen goes on with the list; whoever types meanwhile is left alone.
  useEffect(() => {
    if (changes > 0 && !document.activeElement?.matches(textFields)) listHeading.current?.focus();
  }, [listHeading, changes]);

  // Whoever opens a mail by keyboard goes on reading there: its text stands behind all other rows.
  const toRead = useRef<string | null>(null);
  const [openings, setOpenings] = useState(0);
  const open = useCallback(
    (mail: Mail, byKeyboard: boolean) => {
      onOpen(mail);
      toRead.current = byKeyboard ? mail.id : null;
      if (byKeyboard) setOpenings((count) => count + 1);
    },
    [onOpen],
  );
  useEffect(() => {
    const id = toRead.current;
    if (id === null || id !== openId || !hasText) return;
    toRead.current = null;
    const hasFocus = document.activeElement?.getAttribute('data-mail-id') === id;
    if (hasFocus) panel.current?.querySelector<HTMLElement>('article h2')?.focus({ preventScroll: true });
  }, [panel, openings, openId, hasText]);

  const reveal = useEffectEvent(() => {
    if (openId) rowOf(openId)?.focus();
  });
  const [moves, setMoves] = useState(0);
  useEffect(() => {
    if (moves > 0) reveal();
  }, [moves]);
  useArrowKeys(enabled, (step) => {
    const mails = inOrder();
    const at = mails.findIndex(({ id }) => id === openId);
    const next = mails[at < 0 ? 0 : Math.min(Math.max(at + step, 0), mails.length - 1)];
    if (!next) return false;
    if (next.id !== openId) onOpen(next);
    setMoves(moves + 1);
    return true;
  });
  useBackNavigation(enabled, () => {
    if (!openId) return false;
    close();
    return true;
  });
  return { open, close };
}
