/*
 * Exports a text group without entries, which still has to satisfy Texts.
 */
import type { Texts } from './form';

export const practice = {} as const satisfies Texts;
