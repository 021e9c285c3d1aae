/** A ready-made question takes the place of another one, and stands below what the person wrote. */
export const withShortcut = (draft: string, prompt: string, shortcuts: readonly string[]): string =>
  draft.trim() === '' || shortcuts.includes(draft) ? prompt : `${draft.trimEnd()}\n\n${prompt}`;
