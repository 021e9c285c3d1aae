import { useRef, type FocusEvent, type RefObject } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import { fileLeft, fileShown, type ScreenState } from '../model/screenState';

interface FilePageInputs {
  readonly change: (next: (last: ScreenState) => ScreenState) => void;
  readonly listing: RefObject<HTMLElement | null>;
}

export interface FilePageWays {
  readonly show: (item: RepositoryItem) => void;
  readonly leave: () => void;
  /** For the listing, to know the row from which a file is chosen. */
  readonly onFocus: (event: FocusEvent) => void;
}

/** The way to a file's own page, and back to its row in the listing. */
export function useFilePage({ change, listing }: FilePageInputs): FilePageWays {
  // A file may stand in two lists.
  const lastRow = useRef<HTMLElement>(null);
  const shown = useRef<string>(undefined);

  const onFocus = ({ target }: FocusEvent) => {
    lastRow.current = target.closest<HTMLElement>('[data-row-id]') ?? lastRow.current;
  };
  const show = (item: RepositoryItem) => {
    shown.current = item.id;
    change((last) => fileShown(last, item));
  };
  const leave = () => {
    change(fileLeft);
    requestAnimationFrame(() => {
      const rows = [...(listing.current?.querySelectorAll<HTMLElement>('[data-row-id]') ?? [])];
      const ofFile = rows.filter((row) => row.dataset.rowId === shown.current);
      const row = ofFile.find((one) => one === lastRow.current) ?? ofFile[0];
      row?.scrollIntoView({ block: 'nearest', behavior: 'instant' });
      row?.focus({ preventScroll: true });
    });
  };
  return { show, leave, onFocus };
}
