/** What to do with a wish to open something in a list, when so many loads have finished since it came. */
export function pendingOpen(found: boolean, loadsSince: number): 'open' | 'drop' | 'wait' {
  if (found) return 'open';
  return loadsSince > 0 ? 'drop' : 'wait';
}
