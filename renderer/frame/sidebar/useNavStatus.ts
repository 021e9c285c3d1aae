import { useState } from 'react';
import { useClassData } from '../../workspace/useClassData';
import { useDay } from '../../workspace/useDay';
import { useProfile } from '../../workspace/useProfile';
import { useSnapshots } from '../../workspace/useSnapshots';
import { navAccount, type NavAccount } from './navAccount';
import { buildNavStatus, type NavStatus } from './statusHints';

interface KnownForNavigation {
  readonly status: NavStatus;
  readonly account: NavAccount | null;
  readonly className: string | null;
  /** The course plan's title. */
  readonly courseTitle: string | null;
}

/** What the frame says of the areas and of who is signed in; it follows every change and the clock. */
export function useNavStatus(): KnownForNavigation {
  const snapshots = useSnapshots();
  const { names, schedule } = useProfile();
  const { notices, feedback } = useClassData();
  const { overview, agenda } = useDay();
  const [lastClassName, setLastClassName] = useState<string | null>(null);

  // The name stays while the class's page is read again.
  const className = notices?.ok ? notices.data.group.title : lastClassName;
  if (className !== lastClassName) setLastClassName(className);

  return {
    status: buildNavStatus({
      today: overview.date,
      classOver: overview.state === 'classDay' && overview.status.classOver,
      agenda,
      attention: snapshots?.account?.attention ?? [],
      feedback,
    }),
    account: navAccount(names?.name, notices?.ok ? notices.data.members : []),
    className,
    courseTitle: schedule?.title ?? null,
  };
}
