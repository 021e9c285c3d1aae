import type { Texts } from './form';

export const questions = {} as const satisfies Texts;
