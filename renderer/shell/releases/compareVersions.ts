const numbers = (version: string): readonly number[] =>
  (version.split('-')[0] ?? '').split('.').map((piece) => (/^\d+$/.test(piece) ? Number(piece) : 0));

/** Below 0 when the first version is the older one; what follows a "-" does not count. */
export function compareVersions(one: string, other: string): number {
  const [ours, theirs] = [numbers(one), numbers(other)];
  for (let place = 0; place < Math.max(ours.length, theirs.length); place++) {
    const difference = (ours[place] ?? 0) - (theirs[place] ?? 0);
    if (difference !== 0) return Math.sign(difference);
  }
  return 0;
}
