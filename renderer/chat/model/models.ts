/** What a model is good for, as its name tells. */
export function modelHint({ id, label }: { readonly id: string; readonly label: string }): 'fast' | 'thorough' | null {
  const name = `${label} ${id}`;
  if (/\b(luna|mini|nano)\b/i.test(name)) return 'fast';
  return /\b(sol|pro)\b|4o\b/i.test(name) ? 'thorough' : null;
}
