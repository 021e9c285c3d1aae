/** "a", "a and b", "a, b and c". */
export function listText(items: readonly string[]): string {
  const last = items.at(-1) ?? '';
  return items.length < 2 ? last : `${items.slice(0, -1).join(', ')} and ${last}`;
}

/** A title as a person sees it: the platform's own may hold line ends. */
export const displayTitle = (text: string): string => text.replace(/\s+/g, ' ').trim();

/** Signs that turn the direction of writing: with one of them "Rechnung…fdp.exe" reads like a PDF. */
const directionSigns = /[\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

/** A name that ends as it seems to. */
export const withoutDirectionSigns = (name: string): string => name.replace(directionSigns, '');
