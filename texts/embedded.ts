import type { Texts } from './form';

export const embedded = {} as const satisfies Texts;
