import type { Texts } from './form';

export const feedback = {} as const satisfies Texts;
