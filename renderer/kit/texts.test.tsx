/*
 * Checks that a stored language the texts do not know falls back to German, both in the drawn
 * title and in the document's lang attribute.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startTexts, useTexts } from './texts';

function Title() {
  return <h1>{useTexts()('session.expiredTitle')}</h1>;
}

test('an unknown stored language starts in German', async () => {
  localStorage.setItem('tovilo_language', 'fr');
  startTexts();
  render(<Title />);
  expect((await screen.findByRole('heading')).textContent).toBe('Anmeldung erforderlich');
  expect(document.documentElement.lang).toBe('de');
});
