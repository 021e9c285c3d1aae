import type { Texts } from './form';

export const firstRun = {} as const satisfies Texts;
