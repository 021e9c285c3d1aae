/*
 * Words the count of running apps in German and English, with a fallback for an unknown count.
 */
import type { Texts } from './form';

/**
 * The tooltip puts its own full stop after {{status}}, so the inserted text should come without
 * one: "3 Tovilo apps online" becomes "3 Tovilo apps online. Counted anonymously …".
 */
export const presence = {
  unknown: ['Unbekannt', 'Unknown'],
  online: ['online', 'online'],
  appsOnline_one: ['{{formattedCount}} Tovilo-App online', '{{formattedCount}} Tovilo app online'],
  appsOnline_other: ['{{formattedCount}} Tovilo-Apps online', '{{formattedCount}} Tovilo apps online'],
  tooltip: [
    '{{status}}. Anonym gezählt, abschaltbar in den Einstellungen.',
    '{{status}}. Counted anonymously and can be turned off in settings.',
  ],
  unavailable: [
    'Online-Status der Tovilo-Apps derzeit unbekannt.',
    'The online status of Tovilo apps is currently unknown.',
  ],
} as const satisfies Texts;
