/**
 * Turns line-ending tags into newlines before parsing, since `textContent` alone would run
 * neighbouring paragraphs together, then returns the first line that isn't blank.
 */
const lineEnd = /<br\s*\/?>|<\/(?:div|p|li|tr|pre|blockquote)\s*>/gi;

/** The first line that the class's announcements say. */
export function noticeExcerpt(announcements: readonly string[]): string | undefined {
  for (const html of announcements) {
    const page = new DOMParser().parseFromString(html.replace(lineEnd, '\n'), 'text/html');
    const lines = page.body.textContent.split('\n').map((line) => line.replace(/\s+/g, ' ').trim());
    const first = lines.find((line) => line !== '');
    if (first !== undefined) return first;
  }
  return undefined;
}
