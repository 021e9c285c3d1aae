/*
 * An empty text group; it contributes no wording of its own.
 */
import type { Texts } from './form';

export const preview = {} as const satisfies Texts;
