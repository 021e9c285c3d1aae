/** The 32-bit FNV-1a hash of the text's UTF-16 code units. */
export function hashOf(text: string): number {
  let hash = 0x811c9dc5;
  for (let at = 0; at < text.length; at++) hash = Math.imul(hash ^ text.charCodeAt(at), 0x01000193);
  return hash >>> 0;
}

/** Numbers from 0 up to 1 that are the same for the same text: mulberry32. */
export function seeded(text: string): () => number {
  let state = hashOf(text);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** The list in another order, always the same one for the same text and never the right one. */
export function mixedOrder<Entry>(list: readonly Entry[], text: string): readonly Entry[] {
  const draw = seeded(text);
  const mixed = [...list];
  for (let last = mixed.length - 1; last > 0; last--) {
    const at = Math.floor(draw() * (last + 1));
    const [one, other] = [mixed[at] as Entry, mixed[last] as Entry];
    mixed[last] = one;
    mixed[at] = other;
  }
  return mixed.every((entry, at) => entry === list[at]) ? [...mixed.slice(1), ...mixed.slice(0, 1)] : mixed;
}
