import { useState } from 'react';
import type { RepositoryItem } from '../../bridge/courses';
import { useTexts } from '../kit/texts';
import type { ItemOffers } from './details/itemOffers';
import { isLearnSpace } from './model/learnSpace';
import type { Path } from './model/screenState';

/** Starts the virtual classroom and ends when it is there, or could not be started. */
export type LaunchLearnSpace = (refId: string, title: string) => Promise<void>;

interface RecentlyOpenedFile {
  readonly item: RepositoryItem;
  /** The level from which it was opened. */
  readonly path: Path;
}

export interface ItemActions {
  /** The item whose opening began last and still runs. */
  readonly opening: string | null;
  /** The newest first. */
  readonly recent: readonly RecentlyOpenedFile[];
  /** Opens whatever is not a folder. */
  readonly open: (item: RepositoryItem) => void;
  readonly offersOf: (item: RepositoryItem) => ItemOffers;
  /** Missing where the virtual classroom cannot be started. */
  readonly enterRoom?: (refId: string, title: string) => void;
}

const noFiles: readonly RecentlyOpenedFile[] = [];

/** What can be done with the items of a level, beside opening folders. */
export function useItemActions(launch: LaunchLearnSpace | undefined): ItemActions {
  const t = useTexts();
  const [opening, setOpening] = useState<string | null>(null);

  const enterRoom = async (refId: string, title: string) => {
    setOpening(refId);
    try {
      await launch?.(refId, title);
    } finally {
      setOpening(null);
    }
  };
  const open = (item: RepositoryItem) => {
    if (launch && isLearnSpace(item)) void enterRoom(item.id, item.title);
  };

  return {
    opening,
    recent: noFiles,
    open,
    offersOf: (item) => {
      if (!launch || !isLearnSpace(item)) return {};
      const busy = opening === item.id;
      const label = t(busy ? 'courses.starting' : 'courses.openLearnSpace');
      return { action: { label, busy, onClick: () => open(item) } };
    },
    ...(launch && { enterRoom: (refId, title) => void enterRoom(refId, title) }),
  };
}
