import { createHmac } from 'node:crypto';

const prefixes = { exam: 'p', question: 'q', option: 'o' } as const;

/** Names something of a practice: the same parts have the same id for as long as the secret lives. */
export type IdOf = (kind: keyof typeof prefixes, ...parts: readonly string[]) => string;

/** The window never sees the platform's own numbers. */
export const practiceIds =
  (secret: Uint8Array): IdOf =>
  (kind, ...parts) =>
    prefixes[kind] +
    createHmac('sha256', secret)
      .update([kind, ...parts].join('\0'))
      .digest('hex')
      .slice(0, 20);
