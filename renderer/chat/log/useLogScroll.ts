import { useEffect, useLayoutEffect, useRef, type RefObject } from 'react';
import type { ChatConversation } from '../model/conversation';

/** So near the end, the person reads along. */
const slack = 96;

const distanceFromEnd = ({ scrollHeight, scrollTop, clientHeight }: HTMLElement): number =>
  scrollHeight - scrollTop - clientHeight;

interface Seen {
  readonly serial: number;
  readonly first: string | undefined;
  readonly last: string | undefined;
}

/**
 * Keeps the log where it is read: at its end while an answer grows and after a new question, and on the same line when
 * older questions come above it.
 */
export function useLogScroll(
  log: RefObject<HTMLElement | null>,
  conversation: ChatConversation,
  active: boolean,
): void {
  const { serial, entries } = conversation;
  const seen = useRef<Seen>({ serial: 0, first: undefined, last: undefined });
  const fromEnd = useRef(0);

  useLayoutEffect(() => {
    const scroller = log.current;
    // Nothing can be measured while another area is on screen.
    if (!scroller || !active) return;
    const now: Seen = { serial, first: entries[0]?.key, last: entries.at(-1)?.key };
    const before = seen.current;
    seen.current = now;
    const same = now.serial === before.serial && now.last === before.last;
    const older = same && now.first !== before.first;
    if (now.last === undefined) {
      // What an empty conversation offers is read from its top.
      scroller.scrollTo({ top: 0 });
      return;
    }
    if (!same || (!older && fromEnd.current <= slack)) fromEnd.current = 0;
    else if (!older) {
      // What grows below the reader leaves the lines in sight where they are.
      fromEnd.current = distanceFromEnd(scroller);
      return;
    }
    scroller.scrollTo({ top: scroller.scrollHeight - scroller.clientHeight - fromEnd.current });
  }, [log, active, serial, entries]);

  useEffect(() => {
    const scroller = log.current;
    if (!scroller) return;
    const measure = () => {
      if (scroller.clientHeight > 0) fromEnd.current = distanceFromEnd(scroller);
    };
    // The question field takes room from the log as it grows.
    const resized = new ResizeObserver(() => {
      const follows = seen.current.last !== undefined && fromEnd.current <= slack;
      if (follows && scroller.clientHeight > 0) scroller.scrollTo({ top: scroller.scrollHeight });
    });
    scroller.addEventListener('scroll', measure, { passive: true });
    resized.observe(scroller);
    return () => {
      scroller.removeEventListener('scroll', measure);
      resized.disconnect();
    };
  }, [log]);
}
