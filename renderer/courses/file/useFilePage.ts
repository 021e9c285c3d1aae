/*
 * Puts a file's page into the screen state and takes it away again, remembering the file's id so
 * that leaving can return to its row.
 */
import { useRef } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import { fileLeft, fileShown, type ScreenState } from '../model/screenState';
import type { RowFocus } from '../useRowFocus';

interface FilePageInputs extends Pick<RowFocus, 'toRow'> {
  readonly change: (next: (last: ScreenState) => ScreenState) => void;
}

export interface FilePageWays {
  readonly show: (item: RepositoryItem) => void;
  readonly leave: () => void;
}

/** The way to a file's own page, and back to its row in the listing. */
export function useFilePage({ change, toRow }: FilePageInputs): FilePageWays {
  // A ref, because the id must outlast renders without causing one; undefined until show has run.
  const shown = useRef<string>(undefined);

  const show = (item: RepositoryItem) => {
    shown.current = item.id;
    change((last) => fileShown(last, item));
  };
  const leave = () => {
    change(fileLeft);
    toRow(shown.current);
  };
  return { show, leave };
}
