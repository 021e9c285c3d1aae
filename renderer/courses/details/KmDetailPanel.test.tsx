/*
 * Renders the course screen in a real browser and checks the detail panel by measured places and
 * by its words. choose is the shared way in: it opens the course Netze and picks an item by name.
 * The first test compares positions around a hover and a load, the second reads the panel for a
 * locked file.
 */
import { screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../../bridge';
import { courseOf, itemOf } from '../testing/items';
import { holding, renderCourses } from '../testing/renderCourses';

// The measured places depend on the size of the window, so it is set before each test.
beforeEach(() => page.viewport(1280, 800));

const text = { kind: 'text', byteLength: 5, text: 'Hallo', format: 'plain', encoding: 'utf-8', encodingGuessed: false };
/**
 * Answers without a real file, so the preview can reach its loaded state.
 */
const previewMaterial: Api['previewMaterial'] = () => Promise.resolve({ ok: true, data: text } as const as never);
const items = [
  itemOf('11', 'file', 'Plan.txt', { downloadUrl: 'https://zudirav.test/11', mimeType: 'txt' }),
  itemOf('12', 'file', 'Lösung.pdf', { mimeType: 'pdf', locked: true }),
];

async function choose(name: RegExp): Promise<void> {
  renderCourses({ courses: [courseOf('1', 'Netze')], contents: () => holding(...items), api: { previewMaterial } });
  await userEvent.click(await screen.findByRole('option', { name: /Netze/ }));
  await userEvent.click(await screen.findByRole('option', { name }));
}
const button = (name: string | RegExp) => screen.getByRole('button', { name });

test('whatever can be pressed stays where it is, under a pointer and when the preview comes', async () => {
  await choose(/Plan/);
  const places = () =>
    ['Extern öffnen', 'Herunterladen', /^Vorschau vergrößern/].map((name) => {
      const { x, y } = button(name).getBoundingClientRect();
      return [x, y];
    });
  const before = places();
  // Taken now, because the load button is gone after the click.
  const load = button('Vorschau laden').getBoundingClientRect();
  await userEvent.hover(button('Herunterladen'));
  // Waits for the text that follows the hover; comparing earlier could pass before anything had a
  // chance to move.
  await screen.findByText(/^Die Datei nach/);
  expect(places()).toEqual(before);

  await userEvent.click(button('Vorschau laden'));
  await screen.findByText('Vorschau geladen');
  expect(places()).toEqual(before);
  // One pixel inside either edge of the old load button, at half its height, there must be no
  // button, so a second click there presses nothing.
  for (const x of [load.left + 1, load.right - 1]) {
    expect(document.elementFromPoint(x, load.top + load.height / 2)?.closest('button')).toBeNull();
  }
});

test('a file that is not open yet says so, instead of a reason that is none', async () => {
  await choose(/Lösung/);
  await waitFor(() =>
    expect(screen.getByRole('region', { name: 'Vorschau' })).toHaveTextContent('Noch nicht freigeschaltet'),
  );
  expect(button('Extern öffnen')).toBeDisabled();
});
