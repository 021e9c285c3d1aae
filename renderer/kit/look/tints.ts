/** The twelve named hues that tell kinds apart; tokens.css holds their colours. */
export const tints = [
  'amber',
  'violet',
  'blue',
  'red',
  'green',
  'orange',
  'slate',
  'purple',
  'pink',
  'teal',
  'indigo',
  'sky',
] as const;
export type Tint = (typeof tints)[number];
