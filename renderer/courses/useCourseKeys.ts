import type { RefObject } from 'react';
import { isDialogOpen } from '../kit/page/dialogs';
import { textFields } from '../kit/page/textFields';
import { useWindowKeys } from '../kit/page/useWindowKeys';

const writes = `${textFields}, select, [role="combobox"]`;

interface CourseKeys {
  readonly enabled: boolean;
  readonly searchRef?: RefObject<HTMLInputElement | null>;
  /** Answers whether there was anything to leave. */
  readonly onEscape: () => boolean;
}

/** Ctrl+F leads to the search of what is on screen; Escape leaves what lies over the list or beside it. */
export function useCourseKeys({ enabled, searchRef, onEscape }: CourseKeys): void {
  useWindowKeys(enabled, (event) => {
    if (event.defaultPrevented || isDialogOpen()) return;
    const field = searchRef?.current;
    if ((event.ctrlKey || event.metaKey) && !event.altKey && event.key.toLowerCase() === 'f' && field) {
      event.preventDefault();
      field.focus();
      field.select();
    }
    const writing = event.target instanceof Element && event.target.closest(writes) !== null;
    if (event.key === 'Escape' && !writing && onEscape()) event.preventDefault();
  });
}
