import type { Texts } from './form';

export const roleMail = {} as const satisfies Texts;
