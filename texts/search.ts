/*
 * Exports a group with no entries, checked against the shared text shape.
 */
import type { Texts } from './form';

export const search = {} as const satisfies Texts;
