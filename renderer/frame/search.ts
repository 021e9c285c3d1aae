import type { Area } from '../../bridge/navigation';
import type { TextKey, Translate } from '../../texts';

/** Where the search leads: the areas of the window, and the class's page. */
export type Destination = Area | 'class';

const labels: readonly (readonly [Destination, TextKey])[] = [
  ['today', 'nav.today'],
  ['courses', 'nav.courses'],
  ['learn', 'nav.learn'],
  ['exams', 'nav.exams'],
  ['berichtsheft', 'nav.berichtsheft'],
  ['lernzeitkonto', 'nav.lernzeitkonto'],
  ['mail', 'nav.mail'],
  ['class', 'nav.classGroup'],
  ['chatgpt', 'nav.chatgpt'],
  ['techchat', 'nav.techchat'],
  ['settings', 'settings.title'],
];

export interface FoundDestination {
  readonly destination: Destination;
  readonly label: string;
}

/** The destinations whose names hold the query, always in the same order. */
export function findDestinations(query: string, t: Translate): readonly FoundDestination[] {
  const wanted = query.trim().toLowerCase();
  return labels
    .map(([destination, key]) => ({ destination, label: t(key) }))
    .filter(({ label }) => label.toLowerCase().includes(wanted));
}

const fields = 'input, textarea, [role="textbox"]';

/** Ctrl+K, or Cmd+K, pressed anywhere but where one writes. */
export function opensSearch(event: Pick<KeyboardEvent, 'ctrlKey' | 'metaKey' | 'key' | 'target'>): boolean {
  if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 'k') return false;
  const { target } = event;
  return !(target instanceof HTMLElement && (target.isContentEditable || target.closest(fields) !== null));
}
