import { useState } from 'react';
import { useMinuteClock } from '../../kit/useMinuteClock';
import { useUnsavedReport } from '../../shell/unsaved/useUnsavedReport';
import { useClassData } from '../../shell/workspace/useClassData';
import { useProfile } from '../../shell/workspace/useProfile';
import { useSnapshots } from '../useSnapshots';
import { navAccount, type NavAccount } from './navAccount';
import { buildNavStatus, type NavStatus } from './statusHints';

interface KnownForNavigation {
  readonly status: NavStatus;
  readonly account: NavAccount | null;
  readonly className: string | null;
  /** The course plan's title. */
  readonly courseTitle: string | null;
}

/** The day on this computer, as "YYYY-MM-DD". */
const dayOf = (now: Date): string =>
  [now.getFullYear(), now.getMonth() + 1, now.getDate()].map((part) => String(part).padStart(2, '0')).join('-');

/** What the frame says of the areas and of who is signed in; it follows every change and the clock. */
export function useNavStatus(): KnownForNavigation {
  const snapshots = useSnapshots();
  const { names, schedule } = useProfile();
  const { notices, feedback } = useClassData();
  const unsaved = useUnsavedReport();
  const today = dayOf(useMinuteClock());
  const [lastClassName, setLastClassName] = useState<string | null>(null);

  // The name stays while the class's page is read again.
  const className = notices?.ok ? notices.data.group.title : lastClassName;
  if (className !== lastClassName) setLastClassName(className);

  return {
    status: buildNavStatus({
      today,
      classOver: false,
      agenda: unsaved ? [{ kind: 'unsaved' }] : [],
      attention: snapshots?.account?.attention ?? [],
      feedback,
    }),
    account: navAccount(names?.name, notices?.ok ? notices.data.members : []),
    className,
    courseTitle: schedule?.title ?? null,
  };
}
