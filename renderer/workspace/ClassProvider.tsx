import { useCallback, useEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import type { IpcResult } from '../../bridge';
import type { ClassNotices } from '../../bridge/class';
import type { FeedbackStatus } from '../../bridge/profile';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useIpcResource } from '../kit/session/useIpcResource';
import { readToday } from '../kit/texts/freshness';
import { FeedbackStatusReader } from './FeedbackStatusReader';
import { ClassContext, type ClassData } from './useClassData';

interface LastRead {
  readonly classRefId: string | null;
  readonly readAt: number | null;
}

const shortestGapMs = 60_000;

/** Such a failure passes by itself. */
const mayPass = (answer: IpcResult<ClassNotices> | null): boolean =>
  answer?.ok === false && (answer.code === 'offline' || answer.code === 'ecampus-unavailable');

/**
 * Reads the class's page, once for each workspace and again when asked. Where no class is known yet, its own page cannot
 * be opened to try again: after any failure there is a second try a minute later, and after one that may pass another
 * whenever somebody looks at Today. A class whose members could not be read gets the second try as well. Who never
 * closes the app sees there what the trainers wrote on the next days, too.
 */
export function ClassProvider({ children }: { readonly children: ReactNode }) {
  const [{ classRefId, readAt }, setLastRead] = useState<LastRead>({ classRefId: null, readAt: null });
  const [feedback, setFeedback] = useState<FeedbackStatus | null>(null);
  const [reader] = useState(
    () => new FeedbackStatusReader({ read: () => window.api.getFeedbackStatus(), onChange: setFeedback }),
  );
  const askedAt = useRef(0);
  const take = useCallback((answer: IpcResult<ClassNotices>) => {
    // What waits for a new sign-in has not been asked.
    askedAt.current = awaitsSignIn(answer) ? 0 : Date.now();
    if (answer.ok) setLastRead({ classRefId: answer.data.group.refId, readAt: Date.now() });
  }, []);
  const { result: notices, reload, set } = useIpcResource(() => window.api.getClassNotices(), { onResult: take });

  useEffect(() => {
    reader.attach();
    return () => reader.dispose();
  }, [reader]);

  const isMissing = classRefId === null && notices?.ok === false && !awaitsSignIn(notices);
  const isIncomplete = notices?.ok === true && notices.data.membersUnread === true;
  /** What is known stays on screen until there is something newer. */
  const renew = useCallback(async () => {
    askedAt.current = Date.now();
    const answer = await window.api.getClassNotices();
    take(answer);
    if (answer.ok) set(answer);
  }, [set, take]);
  const lookAgain = useCallback(() => {
    if (Date.now() - askedAt.current < shortestGapMs) return;
    if (isMissing && mayPass(notices)) reload();
    if (readAt === null || readToday(readAt, Date.now())) return;
    void renew();
  }, [isMissing, notices, readAt, reload, renew]);
  const hasRetried = useRef(false);
  useEffect(() => {
    if ((!isMissing && !isIncomplete) || hasRetried.current) return;
    const timer = setTimeout(() => {
      hasRetried.current = true;
      if (isMissing) reload();
      else void renew();
    }, shortestGapMs);
    return () => clearTimeout(timer);
  }, [isMissing, isIncomplete, reload, renew]);

  const data = useMemo<ClassData>(
    () => ({
      notices,
      classRefId,
      readAt,
      reload,
      lookAgain,
      readMissing: () => {
        if (isMissing) reload();
      },
      feedback,
      noteFeedback: (status) => reader.note(status),
      checkFeedback: (date) => void reader.check(date),
    }),
    [notices, classRefId, readAt, reload, lookAgain, isMissing, feedback, reader],
  );
  return <ClassContext value={data}>{children}</ClassContext>;
}
