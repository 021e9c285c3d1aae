/*
 * Offers a search field and a dropdown that together choose one place. Below two typed characters
 * the dropdown lists the built-in cities; from two on it lists what usePlaceSearch returns, and a
 * status line tells how the search stands. The choice itself belongs to the parent: it comes in as
 * city and cityName and goes out through onChange. Only the typed text and whether the list is
 * open are kept here.
 */
import { Dropdown, Option } from '@fluentui/react-components';
import { useId, useState, type KeyboardEvent, type Ref } from 'react';
import { builtInCities, type WeatherPlace } from '../../../bridge/weatherPlaces';
import type { Translate } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { openInBrowser } from '../../kit/addresses';
import { Icon } from '../../kit/Icon';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import { usePlaceSearch } from './usePlaceSearch';
import styles from './WeatherPlacePicker.module.css';

interface WeatherPlacePickerProps {
  /** The id of the chosen place. */
  readonly city: string | null;
  /**
   * Names a chosen place that is not in the current list, where there is no entry to read the name
   * from.
   */
  readonly cityName?: string | undefined;
  readonly disabled: boolean;
  /** Receives the search field. */
  readonly searchRef?: Ref<HTMLInputElement>;
  /** The search is where one begins. */
  readonly autoFocus?: boolean;
  /** The id of the text that says what is wrong with the choice. */
  readonly errorId?: string | undefined;
  readonly onChange: (city: string | null, cityName: string | undefined) => void;
}

const placeDataPage = 'https://download.geonames.org/export/dump/readme.txt';
/**
 * Must equal the limit at which placeIndex.ts cuts its results, as a full list is recognised by
 * this count.
 */
const mostPlaces = 40;

const labelOf = ({ name, region }: WeatherPlace): string => (region ? `${name} · ${region}` : name);

/**
 * Null means still searching and is tested first; after 'failed' only a list is left. A list of 40
 * gets the limit text, one of 39 the plain count.
 */
function resultText(found: ReturnType<typeof usePlaceSearch>, t: Translate): string {
  if (!found) return t('daily.placeSearching');
  if (found === 'failed') return t('daily.placeSearchFailed');
  if (found.length === 0) return t('daily.placeNoResults');
  return t(found.length === mostPlaces ? 'daily.placeSearchLimit' : 'daily.placeSearchResults', {
    count: found.length,
  });
}

/** Chooses a place in Germany: one of the large cities, or any that the search finds. */
export function WeatherPlacePicker({
  city,
  cityName,
  disabled,
  searchRef,
  autoFocus = false,
  errorId,
  onChange,
}: WeatherPlacePickerProps) {
  const t = useTexts();
  const id = useId();
  const [text, setText] = useState('');
  const [open, setOpen] = useState(false);
  const query = text.trim();
  // Two characters are also the least that findPlaces accepts. It counts after normalizing, so
  // "--" does start a search but finds nothing.
  const searching = !disabled && query.length >= 2;
  const found = usePlaceSearch(query, searching);
  const results = found === 'failed' ? null : found;
  // While a search runs or has failed the list is empty; it does not fall back to the built-in
  // cities.
  const places = searching ? (results ?? []) : builtInCities;
  const chosen = places.find((place) => place.id === city);
  // A place outside the list shows its stored name, or its id when it has none. With no city this
  // is null and the dropdown shows its prompt.
  const chosenLabel = chosen ? labelOf(chosen) : (cityName ?? city);
  // Spread into both fields, so the search and the dropdown each point to the same error text.
  const problem = errorId === undefined ? {} : { 'aria-describedby': errorId, 'aria-invalid': true };

  const choose = (value: string | undefined) => {
    // The prompt is an option with the value "", which becomes null here: choosing it clears the
    // place.
    const next = value || null;
    // Choosing the current place again reports nothing. The name is passed without its region,
    // which is only part of the label.
    if (next !== city) onChange(next, places.find((place) => place.id === next)?.name);
  };
  const typed = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && text !== '') {
      // The first Escape empties the field, the next one closes the dialog.
      event.preventDefault();
      setText('');
    } else if (event.key === 'Enter' || event.key === 'ArrowDown') {
      // Enter would otherwise submit the form around this field.
      event.preventDefault();
      // With nothing to choose from, the focus stays in the search field.
      if (places.length === 0) return;
      // The id is the dropdown's, so the keyboard goes on in the list that opens next.
      document.getElementById(id)?.focus();
      setOpen(true);
    }
  };

  return (
    <div className={styles.picker}>
      <ProductTextInput
        {...problem}
        ref={searchRef}
        type="search"
        label={t('daily.placeSearch')}
        showLabel
        placeholder={t('daily.placeSearchHint')}
        maxLength={100}
        autoComplete="off"
        spellCheck={false}
        autoFocus={autoFocus}
        disabled={disabled}
        contentBefore={<Icon name="search" />}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={typed}
      />
      <span className="product-labelled">
        <label htmlFor={id}>{t('daily.city')}</label>
        <Dropdown
          {...problem}
          id={id}
          className="product-field"
          positioning={{ autoSize: false }}
          listbox={{ className: styles.places }}
          disabled={disabled}
          open={open}
          onOpenChange={(_event, data) => setOpen(data.open)}
          value={chosenLabel ?? t('daily.choose')}
          selectedOptions={[city ?? '']}
          onOptionSelect={(_event, { optionValue }) => choose(optionValue)}
        >
          <Option value="">{t('daily.choose')}</Option>
          {city !== null && !chosen && <Option value={city}>{cityName ?? city}</Option>}
          {places.map((place) => (
            <Option key={place.id} value={place.id}>
              {labelOf(place)}
            </Option>
          ))}
        </Dropdown>
      </span>
      <div className={styles.foot}>
        <p role="status">{searching && resultText(found, t)}</p>
        <ActionButton type="button" className="link btn-sm" onClick={() => openInBrowser(placeDataPage)}>
          {t('daily.placeSource')}
        </ActionButton>
      </div>
    </div>
  );
}
