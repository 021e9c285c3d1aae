/** A text as the platform's database keeps it: it has no place for an emoji, and holds a "?" instead. */
export const asStored = (text: string): string => text.replace(/[\u{10000}-\u{10ffff}]/gu, '?');
