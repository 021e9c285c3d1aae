import type { Texts } from './form';

export const klasse = {} as const satisfies Texts;
