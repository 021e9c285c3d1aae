import { session } from 'electron';
import { addresses } from '../addresses';
import { partitions } from '../app/pages/partitions';
import type { MainWindow } from '../app/window/mainWindow';
import { fetchSmallJson } from '../network/smallJson';
import { todayAnswers } from '../requests/today';
import { DailyWeather } from '../services/today/dailyWeather';
import { WeatherService } from '../services/today/weatherService';
import type { Ground } from './ground';

/** What Today is set to, and its weather. */
export function todayFeature({ workspace, wrappers }: Ground, mainWindow: Pick<MainWindow, 'inSight'>) {
  const service = new WeatherService({
    origin: addresses.weather,
    fetchJson: (address, signal) =>
      fetchSmallJson(address, {
        label: 'weather',
        timeoutMs: 8000,
        mostCharacters: 200_000,
        browser: session.fromPartition(partitions.weather),
        signal,
      }),
  });
  const weather = new DailyWeather({ service, inSight: () => mainWindow.inSight });
  return { answers: todayAnswers(wrappers, { workspace, weather }) };
}
