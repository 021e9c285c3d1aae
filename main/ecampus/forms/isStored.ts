import { sameText } from '../../../bridge/berichtsheft';

/**
 * Whether a text stands in a form as it was sent. Where the platform's database takes no more than three bytes for a
 * letter, it has a "?" for an emoji, or one for each of its bytes.
 */
export const isStored = (stored: string, sent: string): boolean =>
  sameText(stored, sent) ||
  ['?', '????'].some((mark) => sameText(stored, sent.replace(/[\u{10000}-\u{10ffff}]/gu, mark)));
