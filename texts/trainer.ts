/*
 * An empty text group that still has to match the Texts shape.
 */
import type { Texts } from './form';

export const trainer = {} as const satisfies Texts;
