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
  readonly cityName?: string;
}
