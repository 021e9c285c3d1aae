import type { Texts } from './form';

export const classPlans = {} as const satisfies Texts;
