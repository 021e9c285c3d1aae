import type { FeedAudience } from '../../../bridge/workspace';
import { offeredClasses } from '../../addresses';

const comparable = (text: string): string => text.replace(/\s+/g, ' ').trim().toUpperCase();

/** Whether the title names the class with this code: as a word of its own, not as a part of a longer code. */
export function namesClass(title: string, code: string): boolean {
  const wanted = comparable(code);
  if (wanted === '') return false;
  const text = comparable(title);
  for (let at = text.indexOf(wanted); at >= 0; at = text.indexOf(wanted, at + 1)) {
    const goesOnBefore = /[A-Z0-9_]$/.test(text.slice(0, at));
    const goesOnAfter = /^(?:[A-Z0-9_]|[.-]\d)/.test(text.slice(at + wanted.length));
    if (!goesOnBefore && !goesOnAfter) return true;
  }
  return false;
}

/** Whether the content server has something for the class whose page bears this title. */
export function feedAudienceOf(title: string | undefined, classes: readonly string[] = offeredClasses): FeedAudience {
  if (title === undefined || title.trim() === '') return 'unknown';
  return classes.some((code) => namesClass(title, code)) ? 'offered' : 'other-class';
}
