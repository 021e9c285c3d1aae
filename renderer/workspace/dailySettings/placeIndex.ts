import { toPlace, type PlaceCatalog, type WeatherPlace } from '../../../bridge/weatherPlaces';
import catalog from '../../../bridge/weatherPlacesData.json';

/** The places as a search compares them. */
export interface PlaceIndex {
  readonly catalog: PlaceCatalog;
  readonly names: readonly string[];
  readonly regions: readonly string[];
}

const mostPlaces = 40;

/** The form in which texts are compared: "München", "Muenchen" and "Munchen" are all "munchen". */
export const normalize = (text: string): string =>
  text
    .toLowerCase()
    .replaceAll('ae', 'ä')
    .replaceAll('oe', 'ö')
    .replaceAll('ue', 'ü')
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

export const indexOf = (places: PlaceCatalog): PlaceIndex => ({
  catalog: places,
  names: places.places.map(([, name]) => normalize(name)),
  regions: places.regions.map(normalize),
});

/** Made when this file loads, which is with the first search. */
export const placeIndex = indexOf(catalog);

/** How well a place fits, the best being 0; nothing when it does not. */
function rankOf(name: string, region: string, query: string, words: readonly string[]): number | undefined {
  if (name === query) return 0;
  if (name.startsWith(query)) return 1;
  if (name.includes(query)) return 2;
  const inName = (word: string): boolean => name.includes(word);
  return words.some(inName) && words.every((word) => inName(word) || region.includes(word)) ? 3 : undefined;
}

/** The places that fit best, the larger ones first. */
export function findPlaces(
  { catalog: { places, regions }, ...index }: PlaceIndex,
  text: string,
): readonly WeatherPlace[] {
  const query = normalize(text);
  if (query.length < 2) return [];
  const words = query.split(' ');
  return places
    .flatMap((row, at) => {
      const rank = rankOf(index.names[at] ?? '', index.regions[row[2]] ?? '', query, words);
      return rank === undefined ? [] : [{ row, rank }];
    })
    .sort((a, b) => a.rank - b.rank || b.row[5] - a.row[5] || a.row[0] - b.row[0])
    .slice(0, mostPlaces)
    .map(({ row }) => toPlace(row, { regions }));
}
