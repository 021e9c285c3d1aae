/*
 * Shows the preferences and saves them along three ways. Theme, notifications and AI go into the
 * setup's record through setup.keep, the weather goes into the daily preferences, and the name is
 * only written into the field that the dialog holds, to be saved on finishing. What the controls
 * show comes from those sources and not from a copy here, so a choice that could not be kept does
 * not look as if it had been.
 */
import { Checkbox } from '@fluentui/react-components';
import { useId } from 'react';
import type { NamedDailyPreferences } from '../../../bridge/today';
import { themes } from '../../kit/look/appearance';
import { useAppearance } from '../../kit/look/useAppearance';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { Segmented } from '../../kit/Segmented';
import { useTexts } from '../../kit/texts/texts';
import { WeatherPlacePicker } from '../../workspace/dailySettings/WeatherPlacePicker';
import { useDailyPreferences } from '../../workspace/useDailyPreferences';
import { displayNameProblem } from '../../workspace/displayNameProblem';
import type { Setup } from '../Setup';
import type { NameField } from '../SetupDialog';
import type { SetupState } from '../setupState';
import styles from './Steps.module.css';

interface PreferencesStepProps {
  readonly setup: Setup;
  readonly state: SetupState;
  readonly name: NameField;
}

/**
 * Limits only what can be typed; whether a name is taken is decided when it is saved, and a
 * refusal comes back as name.problem.
 */
const longestName = 40;

/** How one likes the app; every choice but the name holds at once. */
export function PreferencesStep({ setup, state, name }: PreferencesStepProps) {
  const t = useTexts();
  // One id with the endings "name", "weather" and "ai" ties each hint to its control.
  const id = useId();
  const { theme, chooseTheme } = useAppearance();
  const { preferences, save } = useDailyPreferences();
  const { busy, record } = state;
  const disabled = busy !== null;
  // The record comes first: if it can't be kept, the window keeps its look, and window and record
  // do not drift apart.
  const chooseLook = async (next: typeof theme) => {
    if (await setup.keep({ theme: next })) chooseTheme(next);
  };
  // Saves the whole set with the change laid over it, so unticking the weather sends weather:
  // false along with the city as it was. Before the preferences are loaded there is nothing to lay
  // it over, and a save would lose the other values.
  const change = async (changed: Partial<NamedDailyPreferences>) => {
    if (!preferences) return;
    // Clears the message of an earlier attempt before the new one can set its own.
    setup.report(null);
    if (!(await save({ ...preferences, ...changed }))) setup.report('saveFailed');
  };
  return (
    <>
      <div className={styles.field}>
        <ProductTextInput
          label={t('firstRun.name')}
          showLabel
          aria-describedby={`${id}name`}
          aria-invalid={name.problem !== null}
          maxLength={longestName}
          autoComplete="off"
          spellCheck={false}
          disabled={disabled || name.locked}
          value={name.text}
          onChange={(event) => name.write(event.target.value)}
        />
        <p id={`${id}name`} className={styles.hint} data-failed={name.problem !== null || undefined}>
          {name.problem === null ? t('firstRun.nameHint') : displayNameProblem(name.problem, t)}
        </p>
      </div>
      <div className={styles.field}>
        <strong>{t('firstRun.theme')}</strong>
        <Segmented
          label={t('firstRun.theme')}
          value={theme}
          options={themes.map((value) => ({ value, label: t(`firstRun.themes.${value}`) }))}
          onChange={(next) => void chooseLook(next)}
        />
      </div>
      {preferences && (
        <div className={styles.field}>
          <Checkbox
            label={t('firstRun.weather')}
            aria-describedby={`${id}weather`}
            checked={preferences.weather}
            onChange={(_event, { checked }) => void change({ weather: checked === true })}
          />
          <p id={`${id}weather`} className={styles.hint}>
            {t('daily.privacy')}
          </p>
          <WeatherPlacePicker
            city={preferences.city}
            cityName={preferences.cityName}
            disabled={!preferences.weather}
            onChange={(city, cityName) => void change({ city, cityName })}
          />
        </div>
      )}
      <div className={styles.field}>
        <Checkbox
          label={t('firstRun.notifications')}
          checked={record.notifications}
          onChange={(_event, { checked }) => void setup.keep({ notifications: checked === true })}
        />
        <Checkbox
          label={t('firstRun.ai')}
          aria-describedby={`${id}ai`}
          checked={record.ai}
          onChange={(_event, { checked }) => void setup.keep({ ai: checked === true })}
        />
        <p id={`${id}ai`} className={styles.hint}>
          {t('firstRun.aiHint')}
        </p>
      </div>
    </>
  );
}
