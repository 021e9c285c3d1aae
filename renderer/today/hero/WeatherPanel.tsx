/*
 * Shows the weather of the chosen place, with details that fold out below. The state arrives
 * already decided; an observation, where there is one, supplies the numbers, and otherwise a text
 * for the state takes their place. The panel keeps only the wish to see the details, and leaves
 * choosing a place and changing settings to its parent. Numbers, times and summaries go through
 * the small helpers, so the panel and its details word them alike.
 */
import { useId, useRef, useState, type KeyboardEvent } from 'react';
import type { NamedDailyPreferences, WeatherCondition, WeatherObservation } from '../../../bridge/today';
import type { TextKey, Translate } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { openInBrowser } from '../../kit/addresses';
import { dateFormat, numberFormat } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { Said } from '../../kit/Said';
import { useTexts } from '../../kit/texts/texts';
import styles from './WeatherPanel.module.css';
import type { Weather } from './weatherState';

interface WeatherPanelProps {
  readonly weather: Weather;
  /** Null until they are known. */
  readonly preferences: NamedDailyPreferences | null;
  /** It is dark there, as far as the clock says. */
  readonly dark: boolean;
  /**
   * Both buttons stay disabled until the preferences are known, so neither callback is called by a
   * click before that.
   */
  readonly onChoosePlace: () => void;
  readonly onCustomize: () => void;
}

/**
 * Ready and stale are left out because they come with an observation. This is what lets
 * summaryText look up the state once the observation is missing.
 */
const stateTexts: Readonly<Record<Exclude<Weather['state'], 'ready' | 'stale'>, TextKey>> = {
  loading: 'daily.loading',
  unavailable: 'daily.unavailable',
  'no-city': 'daily.noCity',
  off: 'daily.off',
};

/**
 * Leaving out 'none' obliges WeatherGlyph to return before the lookup.
 */
const glyphs: Readonly<Record<Exclude<WeatherCondition, 'none'>, IconName>> = {
  sun: 'sun',
  cloud: 'cloud',
  rain: 'cloudRain',
};

function WeatherGlyph({ condition, night }: { readonly condition: WeatherCondition; readonly night: boolean }) {
  if (condition === 'none') return null;
  // Night changes only the sun, into a moon; cloud and rain look the same at all hours.
  return <Icon name={condition === 'sun' && night ? 'moon' : glyphs[condition]} size={24} />;
}

/** A whole number, without the minus that a rounded -0.4 keeps. */
const rounded = (value: number): string => numberFormat().format(Math.round(value) + 0);
/**
 * Null means that nothing was measured and becomes a dash, while a measured 0 is still written as
 * 0.
 */
const measured = (value: number | null): string => (value === null ? '—' : rounded(value));

/**
 * Times are given in Berlin time whatever the computer's zone, and with the day, since a stale
 * observation may be from another date.
 */
const moment: Intl.DateTimeFormatOptions = {
  day: '2-digit',
  month: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  timeZone: 'Europe/Berlin',
};
const timeText = (at: number): string => dateFormat(moment).format(at);

/**
 * The stamp tells when the weather was observed, not when it was fetched; the details give that
 * second time separately.
 */
function stampText(state: Weather['state'], { observedAt }: WeatherObservation, t: Translate): string {
  return t(state === 'stale' ? 'daily.stale' : 'daily.updated', { time: timeText(observedAt) });
}

function summaryText({ state, observation }: Weather, t: Translate): string {
  // After this line the compiler knows that an observation exists. A temperature of 12.6 then
  // reads as 13, followed by the unit and the condition.
  if (!observation) return t(stateTexts[state]);
  return `${rounded(observation.temperature)} ${t('daily.unit')} · ${t(`daily.conditions.${observation.condition}`)}`;
}

/** The weather of one place, and the ways to choose that and to set up Today. */
export function WeatherPanel({ weather, preferences, dark, onChoosePlace, onCustomize }: WeatherPanelProps) {
  const t = useTexts();
  const id = useId();
  // Empty while the weather is off, because a hint then stands in the button's place.
  const opener = useRef<HTMLButtonElement>(null);
  const [wantsDetails, setWantsDetails] = useState(false);
  const { state, observation } = weather;
  const isOn = state !== 'off';
  // The wish alone isn't enough: turning the weather off folds the details away without clearing
  // wantsDetails, so they are open again once it is back on.
  const open = wantsDetails && isOn;
  // The place shows the city's name if there is one, then this value, then a general text. Null
  // also changes the button from changing a city to choosing one.
  const city = preferences?.city ?? null;
  const close = () => {
    setWantsDetails(false);
    // The close button disappears together with the details, so the focus returns to the button
    // that opened them. Without preventScroll the browser might move the page to show it.
    opener.current?.focus({ preventScroll: true });
  };
  const closeOnEscape = (event: KeyboardEvent) => {
    // With the details closed, Escape passes through to whatever surrounds the panel.
    if (!open || event.key !== 'Escape') return;
    // This Escape is used up here; otherwise a handler further out would act on the same key
    // press.
    event.stopPropagation();
    close();
  };
  return (
    <section className={styles.panel} aria-labelledby={id} data-weather={state} onKeyDown={closeOnEscape}>
      <header>
        <h2 id={id}>{t('daily.weatherTitle')}</h2>
        <span className={styles.place}>
          <Icon name="mapPin" size={12} />
          <span>{preferences?.cityName ?? city ?? t('daily.yourCity')}</span>
        </span>
        <ActionButton type="button" className="btn-ghost btn-sm" disabled={!preferences} onClick={onChoosePlace}>
          {t(city === null ? 'daily.chooseCity' : 'daily.changeCity')}
        </ActionButton>
      </header>
      {isOn ? (
        <button
          ref={opener}
          type="button"
          className={styles.now}
          aria-expanded={open}
          aria-controls={`${id}details`}
          onClick={() => setWantsDetails(!open)}
        >
          {observation ? (
            <>
              <WeatherGlyph condition={observation.condition} night={observation.night ?? dark} />
              <strong>
                {rounded(observation.temperature)} {t('daily.unit')}
              </strong>
              <span className={styles.condition}>{t(`daily.conditions.${observation.condition}`)}</span>
            </>
          ) : (
            <b>{summaryText(weather, t)}</b>
          )}
          <small aria-hidden>
            {t('daily.detailsShort')}
            <Icon name={open ? 'chevronUp' : 'chevronDown'} size={12} />
          </small>
          <Said>{t('daily.details')}</Said>
        </button>
      ) : (
        <p className={styles.hint}>
          <Icon name="cloud" size={24} />
          {t('daily.weatherSetupHint')}
        </p>
      )}
      {observation && (
        <p className={styles.measures}>
          <span>
            {t('daily.windLabel')} {measured(observation.wind)} {t('daily.windUnit')}
          </span>
          <span>
            {t('daily.humidityLabel')} {measured(observation.humidity)} %
          </span>
        </p>
      )}
      <footer>
        {observation && (
          <span
            className={styles.stamp}
            role={state === 'stale' ? 'status' : undefined}
            title={stampText(state, observation, t)}
          >
            <Icon name={state === 'stale' ? 'alert' : 'clock'} size={12} />
            <span>{stampText(state, observation, t)}</span>
          </span>
        )}
        <ActionButton
          type="button"
          className="btn-ghost btn-sm"
          title={state === 'stale' ? t('daily.settings') : undefined}
          disabled={!preferences}
          onClick={onCustomize}
        >
          <Icon name="settings" />
          {/* How old the weather is needs the room. */}
          {state === 'stale' ? <Said>{t('daily.settings')}</Said> : t('daily.settings')}
        </ActionButton>
      </footer>
      <div id={`${id}details`} hidden={!open}>
        {open && <WeatherDetails weather={weather} onClose={close} />}
      </div>
    </section>
  );
}

/**
 * The constant tuple keeps each label a literal text key, which t needs to accept it. The order
 * here is the order on the page.
 */
const sources = [
  ['daily.source', 'https://brightsky.dev/'],
  ['daily.licence', 'https://www.dwd.de/EN/service/legal_notice/legal_notice.html'],
  ['daily.ccLicence', 'https://creativecommons.org/licenses/by/4.0/'],
] as const;

/** All that was measured, and who measured it. */
function WeatherDetails({ weather, onClose }: { readonly weather: Weather; readonly onClose: () => void }) {
  // Mounted only while the details are open, so closing them removes this from the page
  // altogether.
  const t = useTexts();
  // Without an observation the summary falls back to the text of the state, and the stamp, wind
  // and humidity are left out. The sources and the note on processing are shown either way. Wind
  // and humidity that are null lose their line here, where the panel above prints a dash.
  const { state, observation } = weather;
  return (
    <div className={styles.details}>
      <strong>{summaryText(weather, t)}</strong>
      {observation && (
        <>
          <p>
            {stampText(state, observation, t)} · {t('daily.retrieved', { time: timeText(observation.fetchedAt) })}
          </p>
          {observation.wind !== null && <p>{t('daily.wind', { value: rounded(observation.wind) })}</p>}
          {observation.humidity !== null && <p>{t('daily.humidity', { value: rounded(observation.humidity) })}</p>}
        </>
      )}
      <p className={styles.sources}>
        {sources.map(([label, address], at) => (
          <span key={label}>
            {at > 0 && ' · '}
            <button type="button" onClick={() => openInBrowser(address)}>
              {t(label)}
            </button>
          </span>
        ))}
      </p>
      <p>{t('daily.processing')}</p>
      <ActionButton type="button" className="btn-sm" onClick={onClose}>
        {t('common.close')}
      </ActionButton>
    </div>
  );
}
