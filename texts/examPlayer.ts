import type { Texts } from './form';

export const examPlayer = {} as const satisfies Texts;
