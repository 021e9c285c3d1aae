import type { IconName } from '../kit/icons';

/** Settings whose other half is still to come. */
type Later = 'tour';

/** Their rows are not shown. Whoever builds the other half of one takes its line out. */
const later: ReadonlySet<Later> = new Set<Later>(['tour']);

export const isThere = (row: Later): boolean => !later.has(row);

/** The categories in their order. */
const categories = [
  { id: 'allgemein', icon: 'home' },
  { id: 'darstellung', icon: 'palette' },
  { id: 'konto', icon: 'user' },
  { id: 'outlook', icon: 'mail' },
  { id: 'hilfe', icon: 'help', holds: 'tour' },
  { id: 'daten', icon: 'database' },
  { id: 'ueber', icon: 'info' },
] as const satisfies readonly { readonly id: string; readonly icon: IconName; readonly holds?: Later }[];

export type SettingsTab = (typeof categories)[number]['id'];

/** Without those that would be empty. */
export const settingsTabs = categories.filter((category) => !('holds' in category) || isThere(category.holds));
