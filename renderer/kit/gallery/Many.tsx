/*
 * Draws 1,000 buttons and 250 fields at a press, either from the kit or as plain elements, so that
 * the time for both can be compared. The page starts without them.
 */
import { useState, type ReactNode } from 'react';
import { ActionButton } from '../ActionButton';
import { Icon } from '../Icon';
import { ProductTextInput } from '../ProductTextInput';

/**
 * Counts from 1: numbers(3) gives [1, 2, 3].
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

/**
 * Each key is also the text and the id of the button that draws it, so a new kind needs only an
 * entry here.
 */
const kinds: Readonly<Record<string, () => ReactNode>> = {
  kit: () => (
    <>
      {numbers(1_000).map((number) => (
        <ActionButton key={number} type="button" title={`Knopf ${number}`}>
          <Icon name="file" />
          {number}
        </ActionButton>
      ))}
      {numbers(250).map((number) => (
        <ProductTextInput key={number} label={`Feld ${number}`} />
      ))}
    </>
  ),
  // The counts must stay equal to those above, or the two times no longer compare.
  plain: () => (
    <>
      {numbers(1_000).map((number) => (
        <button key={number} type="button" title={`Knopf ${number}`}>
          {number}
        </button>
      ))}
      {numbers(250).map((number) => (
        <input key={number} aria-label={`Feld ${number}`} />
      ))}
    </>
  ),
};

/** Very many controls at once, to measure how long they take beside plain elements. */
export function Many() {
  // A name that kinds does not hold, such as 'none', draws nothing. That clears the page between
  // two measurements.
  const [kind, setKind] = useState('');
  return (
    <main className="gallery">
      <h1>
        {['none', ...Object.keys(kinds)].map((name) => (
          <button key={name} type="button" id={name} onClick={() => setKind(name)}>
            {name}
          </button>
        ))}
      </h1>
      {kinds[kind]?.()}
    </main>
  );
}
