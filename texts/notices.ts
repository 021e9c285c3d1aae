import type { Texts } from './form';

export const notices = {} as const satisfies Texts;
