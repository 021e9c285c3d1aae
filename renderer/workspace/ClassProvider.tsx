import { useEffect, useMemo, useState, type ReactNode } from 'react';
import type { FeedbackStatus } from '../../bridge/profile';
import { useIpcResource } from '../kit/session/useIpcResource';
import { FeedbackStatusReader } from './FeedbackStatusReader';
import { ClassContext, type ClassData } from './useClassData';

interface LastRead {
  readonly classRefId: string | null;
  readonly readAt: number | null;
}

/** Reads the class's page, once for each workspace and again when asked. */
export function ClassProvider({ children }: { readonly children: ReactNode }) {
  const [{ classRefId, readAt }, setLastRead] = useState<LastRead>({ classRefId: null, readAt: null });
  const [feedback, setFeedback] = useState<FeedbackStatus | null>(null);
  const [reader] = useState(
    () => new FeedbackStatusReader({ read: () => window.api.getFeedbackStatus(), onChange: setFeedback }),
  );
  const { result: notices, reload } = useIpcResource(() => window.api.getClassNotices(), {
    onResult: (answer) => {
      if (answer.ok) setLastRead({ classRefId: answer.data.group.refId, readAt: Date.now() });
    },
  });

  useEffect(() => {
    reader.attach();
    return () => reader.dispose();
  }, [reader]);

  const data = useMemo<ClassData>(
    () => ({
      notices,
      classRefId,
      readAt,
      reload,
      feedback,
      noteFeedback: (status) => reader.note(status),
      checkFeedback: (date) => void reader.check(date),
    }),
    [notices, classRefId, readAt, reload, feedback, reader],
  );
  return <ClassContext value={data}>{children}</ClassContext>;
}
