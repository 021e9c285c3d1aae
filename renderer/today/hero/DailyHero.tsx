/*
 * Lays out the head of the Today page: a scene, the greeting, the weather panel and the two
 * columns. The preferences steer what useWeather fetches, and weatherState joins both with the
 * clock into one value that feeds scene and panel alike. The panel opens the settings dialog,
 * either for the place or for everything, and the scroll position is kept across it.
 */
import { useRef, useState, type ReactNode, type Ref } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { appScrollTop, scrollAppTo } from '../../kit/page/appScroller';
import { dateFormat } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import { DailySettingsDialog } from '../../workspace/DailySettingsDialog';
import { useDailyPreferences } from '../../workspace/useDailyPreferences';
import styles from './DailyHero.module.css';
import { dailyMode, dailyPhase, isoWeek } from './dayTime';
import { Scene } from './Scene';
import { useWeather } from './useWeather';
import { WeatherPanel } from './WeatherPanel';
import { weatherState } from './weatherState';

interface DailyHeroProps {
  readonly active: boolean;
  readonly now: Date;
  /** Today in Berlin, "YYYY-MM-DD". */
  readonly date: string;
  /**
   * Null ends the greeting with a plain exclamation mark instead of a name.
   */
  readonly firstName: string | null;
  /**
   * The heading has a tabIndex of -1, so the owner of this ref can focus it by code without adding
   * a tab stop.
   */
  readonly headingRef: Ref<HTMLHeadingElement>;
  /** One sentence about the day. */
  readonly lead: string;
  /** What stands below the greeting, and in the column beside it. */
  readonly children: ReactNode;
  readonly side: ReactNode;
}

/**
 * The zone is fixed so that the written day agrees with the Berlin date, wherever the computer's
 * clock is set.
 */
const longDay: Intl.DateTimeFormatOptions = {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  timeZone: 'Europe/Berlin',
};

/** The page's head, which greets by the time of day before a scene of it, and the two columns below. */
export function DailyHero({ active, now, date, firstName, headingRef, lead, children, side }: DailyHeroProps) {
  const t = useTexts();
  const settings = useDailyPreferences();
  const { preferences, failed, reload } = settings;
  const weather = weatherState(preferences, useWeather(active, preferences), now.getTime());
  const [dialog, setDialog] = useState<'place' | 'all' | null>(null);
  const top = useRef(0);
  // Setting state while rendering makes React render again at once; the check for null keeps that
  // from looping. A dialog left open is thus closed when the page goes inactive and doesn't
  // reappear on return.
  if (!active && dialog !== null) setDialog(null);

  // The outer call only picks the dialog; the position is read in the returned handler, at the
  // click and before the dialog opens.
  const open = (which: 'place' | 'all') => () => {
    top.current = appScrollTop();
    setDialog(which);
  };
  const close = () => {
    setDialog(null);
    // An instant jump overrides smooth scrolling, which would show the page travelling back.
    scrollAppTo({ top: top.current, behavior: 'instant' });
  };

  // A stale observation stays in the panel but not in the scene, which then shows no weather and
  // goes by the clock.
  const current = weather.state === 'ready' ? weather.observation : null;
  // An observed night wins over the clock. The result also tells the panel whether it is dark.
  const phase = current?.night ? 'night' : dailyPhase(now);
  return (
    <div className={styles.hero} data-motion={preferences?.motion}>
      <Scene condition={current?.condition ?? 'none'} phase={phase} />
      <div className={`today-main ${styles.column}`}>
        <header className={styles.greeting}>
          <p>
            <time dateTime={date}>{dateFormat(longDay).format(now)}</time> · {t('daily.week', { week: isoWeek(date) })}
          </p>
          <h1 ref={headingRef} tabIndex={-1}>
            {t(`daily.greet.${dailyMode(now)}`)}
            {firstName === null ? '!' : t('daily.greetName', { name: firstName })}
          </h1>
          <p className={styles.lead}>{lead}</p>
        </header>
        {children}
      </div>
      <div className={`today-side ${styles.column}`}>
        <WeatherPanel
          weather={weather}
          preferences={preferences}
          dark={phase === 'night'}
          onChoosePlace={open('place')}
          onCustomize={open('all')}
        />
        {failed && (
          <p className={styles.failed} role="status">
            {t('daily.settingsUnavailable')}
            <ActionButton type="button" className="btn-sm" onClick={reload}>
              {t('daily.retry')}
            </ActionButton>
          </p>
        )}
        {side}
      </div>
      <DailySettingsDialog
        open={dialog !== null}
        settings={settings}
        initialWeather={dialog === 'place' ? true : undefined}
        onClose={close}
      />
    </div>
  );
}
