/*
 * A group with no entries, still checked against the shape that `Texts` sets.
 */
import type { Texts } from './form';

export const attendance = {} as const satisfies Texts;
