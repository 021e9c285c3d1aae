import { useRef, type FocusEvent, type RefObject } from 'react';

export interface RowFocus {
  /** For the listing, to know the row from which an item is chosen. */
  readonly onFocus: (event: FocusEvent) => void;
  /** Gives the focus back to the item's row, as soon as that is on screen again. */
  readonly toRow: (itemId: string | undefined) => void;
}

/** The way back from an item's details or page to the row where it was chosen. */
export function useRowFocus(listing: RefObject<HTMLElement | null>): RowFocus {
  // A file may stand in two lists.
  const lastRow = useRef<HTMLElement>(null);

  const onFocus = ({ target }: FocusEvent) => {
    lastRow.current = target.closest<HTMLElement>('[data-row-id]') ?? lastRow.current;
  };
  const toRow = (itemId: string | undefined) => {
    requestAnimationFrame(() => {
      const rows = [...(listing.current?.querySelectorAll<HTMLElement>('[data-row-id]') ?? [])];
      const ofItem = rows.filter((row) => row.dataset.rowId === itemId);
      const row = ofItem.find((one) => one === lastRow.current) ?? ofItem[0];
      row?.scrollIntoView({ block: 'nearest', behavior: 'instant' });
      row?.focus({ preventScroll: true });
    });
  };
  return { onFocus, toRow };
}
