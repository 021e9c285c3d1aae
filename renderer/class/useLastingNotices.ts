import { useState } from 'react';
import type { IpcResult } from '../../bridge';
import type { ClassNotices } from '../../bridge/class';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useClassData } from '../workspace/useClassData';

/** The class's page as it was last read: it stays while it is read again, and while that waits for a new sign-in. */
export function useLastingNotices(): IpcResult<ClassNotices> | null {
  const { notices } = useClassData();
  const [lastGood, setLastGood] = useState<IpcResult<ClassNotices> | null>(null);
  if (notices?.ok && notices !== lastGood) setLastGood(notices);
  return notices === null || awaitsSignIn(notices) ? (lastGood ?? notices) : notices;
}
