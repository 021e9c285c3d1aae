import { createContext, useContext } from 'react';
import type { IpcResult } from '../../bridge';
import type { ClassNotices } from '../../bridge/class';
import type { FeedbackStatus } from '../../bridge/profile';

export interface ClassData {
  /** The last answer; null while it loads. */
  readonly notices: IpcResult<ClassNotices> | null;
  /** The class's group on the platform, as of the last good answer. */
  readonly classRefId: string | null;
  /** When that answer came, in milliseconds. */
  readonly readAt: number | null;
  readonly reload: () => void;
  /** Reads again what is missing for want of an answer, or is of an earlier day; once a minute at most. */
  readonly lookAgain: () => void;
  /** Somebody asks for news: what is missing is read at once, whatever kept it away. */
  readonly readMissing: () => void;
  readonly feedback: FeedbackStatus | null;
  readonly noteFeedback: (status: FeedbackStatus) => void;
  readonly checkFeedback: (date: string) => void;
}

export const ClassContext = createContext<ClassData | null>(null);

/** What is known of the trainee's class. */
export function useClassData(): ClassData {
  const data = useContext(ClassContext);
  if (!data) throw new Error('useClassData() needs a ClassProvider around it.');
  return data;
}
