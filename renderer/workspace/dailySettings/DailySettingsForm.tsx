/*
 * Keeps an editable copy of the daily preferences and hands it to onSave on submit. Each control
 * merges its change into that copy, and the place picker is usable only while the weather is
 * ticked. A submit with weather but no place stops here: it shows a notice and moves the focus to
 * the place search. Saving and its failure are held by the parent and arrive as props.
 */
import { Checkbox } from '@fluentui/react-components';
import { useId, useRef, useState, type SubmitEvent } from 'react';
import type { NamedDailyPreferences } from '../../../bridge/today';
import { ActionButton } from '../../kit/ActionButton';
import { Notice } from '../../kit/Notice';
import { useTexts } from '../../kit/texts/texts';
import styles from './DailySettingsForm.module.css';
import { WeatherPlacePicker } from './WeatherPlacePicker';

interface DailySettingsFormProps {
  readonly preferences: NamedDailyPreferences;
  readonly saving: boolean;
  readonly failed: boolean;
  /** One came here to choose a place. */
  readonly placeFirst: boolean;
  readonly onSave: (preferences: NamedDailyPreferences) => void;
  readonly onCancel: () => void;
}

/** What can be chosen for Today; nothing holds until it is saved. */
export function DailySettingsForm({
  preferences,
  saving,
  failed,
  placeFirst,
  onSave,
  onCancel,
}: DailySettingsFormProps) {
  const t = useTexts();
  // Prefix for the ids in here: the form's, the missing place notice's and the digest hint's.
  const id = useId();
  // The prop counts only at mounting; preferences that change later do not overwrite what is being
  // edited.
  const [form, setForm] = useState(preferences);
  const [placeMissing, setPlaceMissing] = useState(false);
  const placeSearch = useRef<HTMLInputElement>(null);
  // Merges into the latest state, so two changes in a row do not undo each other.
  const change = (changed: Partial<NamedDailyPreferences>) => setForm((before) => ({ ...before, ...changed }));

  const submit = (event: SubmitEvent) => {
    // Otherwise the browser would submit the form itself and load a page.
    event.preventDefault();
    if (saving) return;
    // A missing place matters only with the weather on; with weather false and city null the form
    // is saved as it is.
    if (form.weather && form.city === null) {
      setPlaceMissing(true);
      placeSearch.current?.focus();
      return;
    }
    onSave(form);
  };

  return (
    <>
      <form id={`${id}form`} className={styles.body} onSubmit={submit}>
        <div className={styles.choice}>
          <Checkbox
            label={t('daily.weather')}
            checked={form.weather}
            disabled={saving}
            onChange={(_event, { checked }) => {
              change({ weather: checked === true });
              // Without the weather no place is needed, so the notice would be out of date.
              if (checked !== true) setPlaceMissing(false);
            }}
          />
          <p>{t('daily.privacy')}</p>
          <WeatherPlacePicker
            city={form.city}
            cityName={form.cityName}
            disabled={!form.weather || saving}
            searchRef={placeSearch}
            autoFocus={placeFirst}
            errorId={placeMissing ? `${id}missing` : undefined}
            onChange={(city, cityName) => {
              // Id and name change together, so the form never keeps the old name beside a new id.
              change({ city, cityName });
              // Going back to no place leaves a shown notice standing, as the place is still
              // missing.
              if (city !== null) setPlaceMissing(false);
            }}
          />
          {placeMissing && (
            <Notice tone="error" icon="alert">
              <span id={`${id}missing`}>{t('daily.cityMissing')}</span>
            </Notice>
          )}
        </div>
        <div className={styles.choice}>
          <Checkbox
            label={t('daily.digestToggle')}
            aria-describedby={`${id}digest`}
            checked={form.digest}
            disabled={saving}
            onChange={(_event, { checked }) => change({ digest: checked === true })}
          />
          <p id={`${id}digest`}>{t('daily.digestHint')}</p>
        </div>
        <div className={styles.choice}>
          <Checkbox
            label={t('daily.motion')}
            checked={form.motion === 'reduced'}
            disabled={saving}
            onChange={(_event, { checked }) => change({ motion: checked === true ? 'reduced' : 'system' })}
          />
        </div>
        {failed && (
          <Notice tone="error" icon="alert">
            {t('daily.saveFailed')}
          </Notice>
        )}
      </form>
      <footer>
        <ActionButton type="button" disabled={saving} onClick={onCancel}>
          {t('common.cancel')}
        </ActionButton>
        <ActionButton form={`${id}form`} className="btn-primary" disabled={saving}>
          {t(saving ? 'daily.saving' : 'daily.save')}
        </ActionButton>
      </footer>
    </>
  );
}
