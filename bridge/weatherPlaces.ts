/** A place in Germany that the weather can be shown for. */
export interface WeatherPlace {
  readonly id: string;
  readonly name: string;
  /** Tells places of one name apart; empty for a built-in city. */
  readonly region: string;
  readonly latitude: number;
  readonly longitude: number;
}

const city = (name: string, latitude: number, longitude: number): WeatherPlace => ({
  id: name,
  name,
  region: '',
  latitude,
  longitude,
});

/** The places that are there without the catalogue. */
export const builtInCities: readonly WeatherPlace[] = [
  city('Berlin', 52.52, 13.4),
  city('Bielefeld', 52.03, 8.53),
  city('Bochum', 51.48, 7.22),
  city('Bonn', 50.74, 7.1),
  city('Bremen', 53.08, 8.8),
  city('Chemnitz', 50.83, 12.92),
  city('Dortmund', 51.51, 7.47),
  city('Dresden', 51.05, 13.74),
  city('Duisburg', 51.43, 6.76),
  city('Düsseldorf', 51.23, 6.78),
  city('Erfurt', 50.98, 11.03),
  city('Essen', 51.46, 7.01),
  city('Frankfurt am Main', 50.11, 8.68),
  city('Freiburg', 48, 7.85),
  city('Hamburg', 53.55, 10),
  city('Hannover', 52.37, 9.74),
  city('Kaiserslautern', 49.44, 7.77),
  city('Karlsruhe', 49.01, 8.4),
  city('Kassel', 51.31, 9.48),
  city('Kiel', 54.32, 10.12),
  city('Köln', 50.94, 6.96),
  city('Leipzig', 51.34, 12.37),
  city('Magdeburg', 52.13, 11.63),
  city('Mainz', 50, 8.27),
  city('Mannheim', 49.49, 8.47),
  city('München', 48.14, 11.58),
  city('Münster', 51.96, 7.63),
  city('Nürnberg', 49.45, 11.08),
  city('Potsdam', 52.4, 13.06),
  city('Rostock', 54.09, 12.14),
  city('Saarbrücken', 49.24, 6.99),
  city('Schwerin', 53.63, 11.42),
  city('Stuttgart', 48.78, 9.18),
  city('Wiesbaden', 50.08, 8.24),
  city('Wuppertal', 51.26, 7.15),
];

/** A place of the catalogue: its GeoNames id, name, the index of its region, latitude, longitude and population. */
export type PlaceRow = readonly [number, string, number, number, number, number];

/** Thousands of places; dev/build/makeWeatherPlaces.ts makes them. */
export interface PlaceCatalog {
  /** Whom the data is from, and under which licence. */
  readonly source: string;
  readonly license: string;
  /** The day of the data. */
  readonly snapshot: string;
  readonly regions: readonly string[];
  /** In the order of their ids. */
  readonly places: readonly PlaceRow[];
}

export const toPlace = (
  [id, name, region, latitude, longitude]: PlaceRow,
  { regions }: Pick<PlaceCatalog, 'regions'>,
): WeatherPlace => ({ id: `geonames:${id}`, name, region: regions[region] ?? '', latitude, longitude });
