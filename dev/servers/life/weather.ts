/** What the weather service says of every place, and what it was asked. */
export interface Weather {
  /** How long ago it was measured. */
  ageMinutes: number;
  /** As the service names its values. */
  values: Readonly<Record<string, unknown>>;
  readonly asked: { readonly query: string; readonly cookie: string | null }[];
}

export const makeWeather = (): Weather => ({
  ageMinutes: 20,
  values: {
    temperature: 7.4,
    icon: 'partly-cloudy-day',
    condition: 'dry',
    cloud_cover: 62,
    dew_point: 2.1,
    precipitation_10: 0,
    pressure_msl: 1013.2,
    relative_humidity: 69,
    visibility: 43_210,
    wind_direction_10: 250,
    wind_speed_10: 13.3,
    wind_gust_speed_10: 24.1,
  },
  asked: [],
});
