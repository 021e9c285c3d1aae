import type { Texts } from './form';

export const deleteData = {} as const satisfies Texts;
