/*
 * Exports an empty group that still has to satisfy the shared text shape.
 */
import type { Texts } from './form';

export const schedule = {} as const satisfies Texts;
