/*
 * Keeps the settings categories as one list, whose literal ids also make up the type that other
 * code names them by.
 */
import type { IconName } from '../kit/icons';

/** The categories in their order. */
export const settingsTabs = [
  { id: 'allgemein', icon: 'home' },
  { id: 'darstellung', icon: 'palette' },
  { id: 'konto', icon: 'user' },
  { id: 'outlook', icon: 'mail' },
  { id: 'hilfe', icon: 'help' },
  { id: 'daten', icon: 'database' },
  { id: 'ueber', icon: 'info' },
] as const satisfies readonly { readonly id: string; readonly icon: IconName }[];

/**
 * Follows the list: a new entry there widens this union without a change here.
 */
export type SettingsTab = (typeof settingsTabs)[number]['id'];
