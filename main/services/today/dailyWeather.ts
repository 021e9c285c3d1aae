import type { DailyPreferences, WeatherReading } from '../../../bridge/today';
import type { WeatherService } from './weatherService';

interface Options {
  readonly service: Pick<WeatherService, 'read'>;
  /** Whether the person can see the window: for nobody else is anything asked. */
  readonly inSight: () => boolean;
}

/** The weather as Today is set up. A new reading ends the one that runs. */
export class DailyWeather {
  #running: AbortController | undefined;

  constructor(private readonly options: Options) {}

  async read(preferences: Promise<DailyPreferences>, signInEnds: AbortSignal): Promise<WeatherReading> {
    this.cancel();
    // Before the first wait: what is cancelled meanwhile is this reading.
    const running = new AbortController();
    this.#running = running;
    try {
      const { weather, city } = await preferences;
      if (!weather) return { state: 'off', observation: null };
      if (city === null) return { state: 'no-city', observation: null };
      if (!this.options.inSight()) return { state: 'unavailable', observation: null };
      return await this.options.service.read(city, AbortSignal.any([running.signal, signInEnds]));
    } finally {
      if (this.#running === running) this.#running = undefined;
    }
  }

  cancel(): void {
    this.#running?.abort();
    this.#running = undefined;
  }
}
