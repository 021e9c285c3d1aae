/*
 * Answers the requests for the daily preferences and the weather that depends on them. Preferences
 * are stored without the name of the place, which is added each time they go to the window.
 * Choosing new ones also cancels a weather reading.
 */
import type { WorkspaceRequests } from '../../bridge/requests/workspace';
import type { DailyWeather } from '../services/today/dailyWeather';
import { readDailyPreferences } from '../services/today/preferences';
import { withWeatherPlaceName } from '../services/today/weatherPlaces';
import { dailyPreferences, setDailyPreferences } from '../services/workspace/byFeature/today';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly workspace: WorkspaceData;
  readonly weather: DailyWeather;
}

type Answered = Pick<
  WorkspaceRequests,
  'getDailyPreferences' | 'setDailyPreferences' | 'getDailyWeather' | 'cancelDailyWeather'
>;

export const todayAnswers = (
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { workspace, weather }: Options,
): AnswersOf<Answered> => ({
  getDailyPreferences: handleSession(async (lease) => withWeatherPlaceName(await dailyPreferences(workspace, lease))),
  setDailyPreferences: handleSession(async (lease, _event, given) => {
    // No weather of the place before follows the choice of another one.
    weather.cancel();
    const preferences = readDailyPreferences(given);
    const named = await withWeatherPlaceName(preferences);
    // The lookup gives back a different city for one it does not know, such as 'geonames:1', and
    // that difference is the refusal.
    assertInput(named.city === preferences.city, 'Unknown weather place.');
    // The lookup was awaited, and the session may have ended meanwhile; nothing may be stored for
    // it then.
    lease.assertCurrent();
    await setDailyPreferences(workspace, lease, preferences);
    return named;
  }),
  getDailyWeather: handleSession((lease) => weather.read(dailyPreferences(workspace, lease), lease.signal)),
  cancelDailyWeather: handleSession(() => {
    weather.cancel();
    return null;
  }),
});
