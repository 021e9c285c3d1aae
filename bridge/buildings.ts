import type { RepositoryItem } from './courses';

/** The buildings of the virtual classroom, with the words by which the titles of links name them. */
const buildingWords = [
  ['classroom', 'unterrichtsgebäude'],
  ['tutor', 'tutorengebäude'],
] as const;

export type BuildingKey = (typeof buildingWords)[number][0];

/** The building into which an item leads, if it leads into one. */
export function buildingKeyOf({ type, title }: Pick<RepositoryItem, 'type' | 'title'>): BuildingKey | undefined {
  if (['crs', 'grp', 'fold', 'file'].includes(type)) return undefined;
  const words = title.normalize('NFC').toLowerCase();
  return buildingWords.find(([, word]) => words.includes(word))?.[0];
}
