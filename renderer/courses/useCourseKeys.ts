import { useEffect, useEffectEvent, type RefObject } from 'react';
import { isDialogOpen } from '../kit/dialogs';

const writes = 'input, textarea, select, [role="combobox"], [contenteditable]:not([contenteditable="false"])';

interface CourseKeys {
  readonly enabled: boolean;
  readonly searchRef: RefObject<HTMLInputElement | null>;
  /** Answers whether there was anything to leave. */
  readonly onEscape: () => boolean;
}

/** Ctrl+K searches what is on screen, Escape leaves the details. */
export function useCourseKeys({ enabled, searchRef, onEscape }: CourseKeys): void {
  const searched = useEffectEvent((event: KeyboardEvent) => {
    const field = searchRef.current;
    const meant = (event.ctrlKey || event.metaKey) && !event.altKey && event.key.toLowerCase() === 'k';
    if (!meant || !field || isDialogOpen()) return;
    event.preventDefault();
    // The same keys open the workspace's own search where a screen has none.
    event.stopPropagation();
    field.focus();
    field.select();
  });
  const escaped = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || isDialogOpen()) return;
    if (event.target instanceof Element && event.target.closest(writes)) return;
    if (onEscape()) event.preventDefault();
  });
  useEffect(() => {
    if (!enabled) return;
    const onSearch = (event: KeyboardEvent) => searched(event);
    const onKey = (event: KeyboardEvent) => escaped(event);
    window.addEventListener('keydown', onSearch, true);
    window.addEventListener('keydown', onKey);
    return () => {
      window.removeEventListener('keydown', onSearch, true);
      window.removeEventListener('keydown', onKey);
    };
  }, [enabled]);
}
