import { useCallback, useEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import type { IpcResult } from '../../bridge';
import type { ClassNotices } from '../../bridge/class';
import type { FeedbackStatus } from '../../bridge/profile';
import { useIpcResource } from '../kit/session/useIpcResource';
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
 * Reads the class's page, once for each workspace and again when asked. Where no class is known yet, nothing on screen
 * offers to try again: a failure that may pass is followed by another try after a minute, and then whenever somebody
 * looks at Today.
 */
export function ClassProvider({ children }: { readonly children: ReactNode }) {
  const [{ classRefId, readAt }, setLastRead] = useState<LastRead>({ classRefId: null, readAt: null });
  const [feedback, setFeedback] = useState<FeedbackStatus | null>(null);
  const [reader] = useState(
    () => new FeedbackStatusReader({ read: () => window.api.getFeedbackStatus(), onChange: setFeedback }),
  );
  const askedAt = useRef(0);
  const { result: notices, reload } = useIpcResource(() => window.api.getClassNotices(), {
    onResult: (answer) => {
      askedAt.current = Date.now();
      if (answer.ok) setLastRead({ classRefId: answer.data.group.refId, readAt: Date.now() });
    },
  });

  useEffect(() => {
    reader.attach();
    return () => reader.dispose();
  }, [reader]);

  const isMissing = classRefId === null && mayPass(notices);
  const retryMissing = useCallback(() => {
    if (isMissing && Date.now() - askedAt.current >= shortestGapMs) reload();
  }, [isMissing, reload]);
  const hasRetried = useRef(false);
  useEffect(() => {
    if (!isMissing || hasRetried.current) return;
    const timer = setTimeout(() => {
      hasRetried.current = true;
      reload();
    }, shortestGapMs);
    return () => clearTimeout(timer);
  }, [isMissing, reload]);

  const data = useMemo<ClassData>(
    () => ({
      notices,
      classRefId,
      readAt,
      reload,
      retryMissing,
      feedback,
      noteFeedback: (status) => reader.note(status),
      checkFeedback: (date) => void reader.check(date),
    }),
    [notices, classRefId, readAt, reload, retryMissing, feedback, reader],
  );
  return <ClassContext value={data}>{children}</ClassContext>;
}
