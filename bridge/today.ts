/** What a trainee chose for the Today page. */
export interface DailyPreferences {
  readonly weather: boolean;
  /** The id of a `WeatherPlace`. */
  readonly city: string | null;
  /** The day's news stand together in the main column. */
  readonly digest: boolean;
  readonly motion: 'system' | 'reduced';
}

/** The preferences as the window gets them: a place of the catalogue comes with its name. */
export interface NamedDailyPreferences extends DailyPreferences {
  readonly cityName?: string | undefined;
}

export type WeatherCondition = 'sun' | 'cloud' | 'rain' | 'none';

/** What was measured near a place. Times are in milliseconds since 1970. */
export interface WeatherObservation {
  readonly observedAt: number;
  readonly fetchedAt: number;
  /** In degrees Celsius. */
  readonly temperature: number;
  readonly condition: WeatherCondition;
  /** In km/h. */
  readonly wind: number | null;
  /** In per cent. */
  readonly humidity: number | null;
  /** Null where the weather looks the same by day and by night. */
  readonly night: boolean | null;
}

/** The weather of the chosen place, or why there is none. */
export type WeatherReading =
  /** "stale": the newest that is known, but it is old or could not be renewed. */
  | { readonly state: 'ready' | 'stale'; readonly observation: WeatherObservation }
  | { readonly state: 'unavailable' | 'off' | 'no-city'; readonly observation: null };
