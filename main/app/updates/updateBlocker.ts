/** Something that an update must not interrupt, and how the reason reads. */
export type UpdateHold = readonly [reason: string, holds: () => boolean];

/** The first reason why no update may show itself now. */
export const updateBlocker = (holds: readonly UpdateHold[]): string | undefined => holds.find(([, now]) => now())?.[0];
