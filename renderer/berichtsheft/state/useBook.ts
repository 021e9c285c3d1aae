import { createContext, useContext, useSyncExternalStore } from 'react';
import { edited, type BookState, type EditedWeek } from './bookState';
import type { ReportBook } from './ReportBook';

export const BookContext = createContext<ReportBook | null>(null);

export function useReportBook(): ReportBook {
  const book = useContext(BookContext);
  if (!book) throw new Error('useReportBook() needs a BerichtsheftView around it.');
  return book;
}

/**
 * One value of the report book. The component draws again only when that value changes, so that a typed letter does not
 * draw the whole week: select texts, numbers and records that stay the same, and make no new ones.
 */
export function useBook<Value>(select: (state: BookState) => Value): Value {
  const { state } = useReportBook();
  return useSyncExternalStore(state.subscribe, () => select(state.get()));
}

/** The same for the week that is being edited; the fallback stands in while none is. */
export const useWeek = <Value>(select: (content: EditedWeek) => Value, fallback: Value): Value =>
  useBook(({ week }) => {
    const content = edited(week);
    return content ? select(content) : fallback;
  });
