import type { Texts } from './form';

export const tray = {} as const satisfies Texts;
