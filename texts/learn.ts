/*
 * An empty group of texts, which adds no key to look up.
 */
import type { Texts } from './form';

export const learn = {} as const satisfies Texts;
