/*
 * Supplies an empty group, so the review key adds no texts.
 */
import type { Texts } from './form';

export const review = {} as const satisfies Texts;
