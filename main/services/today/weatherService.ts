import type { WeatherObservation, WeatherReading } from '../../../bridge/today';
import type { WeatherPlace } from '../../../bridge/weatherPlaces';
import { readWeather, usableForMs } from './readWeather';
import { findWeatherPlace } from './weatherPlaces';

interface Options {
  /** The weather service's origin. */
  readonly origin: string;
  readonly fetchJson: (address: string, signal: AbortSignal) => Promise<unknown>;
  readonly now?: () => number;
}

/** What is known of a place's weather. */
interface Entry {
  readonly observation: WeatherObservation | undefined;
  /** Nothing is asked before. */
  readonly next: number;
  /** How often in a row the service gave nothing usable. */
  readonly failures: number;
}

const minute = 60_000;
const goodForMs = 30 * minute;
const freshForMs = 60 * minute;
const mostPlaces = 64;
const unavailable: WeatherReading = { state: 'unavailable', observation: null };

/** 1, 2, 4, 8, 16 minutes after as many failures in a row, then half an hour. */
const pauseAfter = (failures: number): number => Math.min(30, 2 ** Math.min(failures - 1, 5)) * minute;

/** The current weather of a place. It asks as rarely as it can, and tells the service nothing but where the place is. */
export class WeatherService {
  /** The place that was read last stands last. */
  readonly #entries = new Map<string, Entry>();

  constructor(private readonly options: Options) {}

  /** Fails only when the places cannot be loaded. */
  async read(placeId: string, signal: AbortSignal): Promise<WeatherReading> {
    const ended = (): boolean => signal.aborted;
    if (ended()) return unavailable;
    const place = await findWeatherPlace(placeId);
    if (!place || ended()) return unavailable;
    const known = this.#entries.get(placeId);
    const entry = known && this.#now() < known.next ? known : await this.#renew(place, known, signal);
    if (!entry) return unavailable;
    this.#keep(placeId, entry);
    return this.#reading(entry);
  }

  /** Gives nothing when it was ended, which says nothing about the weather. */
  async #renew(place: WeatherPlace, known: Entry | undefined, signal: AbortSignal): Promise<Entry | undefined> {
    const observation = await this.#observe(place, signal);
    if (signal.aborted) return undefined;
    const now = this.#now();
    if (observation) return { observation, next: now + goodForMs, failures: 0 };
    const failures = (known?.failures ?? 0) + 1;
    return { observation: known?.observation, next: now + pauseAfter(failures), failures };
  }

  async #observe({ latitude, longitude }: WeatherPlace, signal: AbortSignal): Promise<WeatherObservation | undefined> {
    const query = new URLSearchParams({
      lat: latitude.toFixed(2),
      lon: longitude.toFixed(2),
      tz: 'Europe/Berlin',
      units: 'dwd',
    });
    try {
      const answer = await this.options.fetchJson(`${this.options.origin}/current_weather?${query.toString()}`, signal);
      return readWeather(answer, this.#now());
    } catch {
      // The panel says that there is no weather; why makes no difference to anyone.
      return undefined;
    }
  }

  #keep(placeId: string, entry: Entry): void {
    this.#entries.delete(placeId);
    this.#entries.set(placeId, entry);
    const [oldest] = this.#entries.keys();
    if (this.#entries.size > mostPlaces && oldest !== undefined) this.#entries.delete(oldest);
  }

  #reading({ observation, failures }: Entry): WeatherReading {
    const age = this.#now() - (observation?.observedAt ?? 0);
    if (!observation || age > usableForMs) return unavailable;
    return { state: failures > 0 || age > freshForMs ? 'stale' : 'ready', observation };
  }

  #now(): number {
    return (this.options.now ?? Date.now)();
  }
}
