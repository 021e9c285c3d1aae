/*
 * Finds workspace destinations by part of their translated name, and decides whether a key press
 * should open that search.
 */
import type { Translate } from '../../../texts';
import { textFields } from '../../kit/page/textFields';
import { areaRows, type Destination } from '../../workspace/areaRows';

/**
 * Sets the order of the results, not a ranking. The satisfies clause rejects unknown names but
 * does not notice a missing destination.
 */
const order = [
  'today',
  'courses',
  'learn',
  'exams',
  'berichtsheft',
  'lernzeitkonto',
  'mail',
  'class',
  'chatgpt',
  'techchat',
  'settings',
] as const satisfies readonly Destination[];

interface FoundDestination {
  readonly destination: Destination;
  readonly label: string;
}

/** The destinations whose names hold the query, always in the same order. */
export function findDestinations(query: string, t: Translate): readonly FoundDestination[] {
  // A blank query becomes '', which every label includes, so the whole list comes back.
  const wanted = query.trim().toLowerCase();
  return order
    .map((destination) => ({ destination, label: t(areaRows[destination].label) }))
    .filter(({ label }) => label.toLowerCase().includes(wanted));
}

/** Ctrl+K, or Cmd+K, pressed anywhere but where one writes. */
export function opensSearch(event: Pick<KeyboardEvent, 'ctrlKey' | 'metaKey' | 'key' | 'target'>): boolean {
  if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 'k') return false;
  const { target } = event;
  // closest also looks at ancestors, so an element nested in a text field counts as writing.
  return !(target instanceof Element && target.closest(textFields) !== null);
}
