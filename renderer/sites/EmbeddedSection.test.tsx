/*
 * Runs the embedded area in a real browser page against a fake site whose calls are recorded. The
 * tests follow one visit after another: when the site opens by itself, what a failure shows, where
 * the site is placed, and how it gives way to something lying over it. They drive the area by
 * switching its active flag or by letting the fake site change its state, then compare the
 * recorded calls, often as a whole list, so that a surplus call fails too.
 */
import { screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { TopBarSlotsContext } from '../kit/page/topBarSlots';
import { EmbeddedSection } from './EmbeddedSection';
import { fakeSite, unreachable } from './testing/fakeSites';

beforeEach(() => page.viewport(1000, 700));

/**
 * Waits for the button to appear, so a test can press one that comes only after an answer.
 */
const button = (name: string) => screen.findByRole('button', { name });
const press = async (name: string) => userEvent.click(await button(name));

/**
 * The area gets these as its slots in the top bar. They lie outside the rendered tree and have to
 * be in the document for the queries to find what is drawn into them.
 */
const bars = { location: document.createElement('div'), actions: document.createElement('div') };
// Fixed, so that the actions take no room and do not push the area about.
bars.actions.style.cssText = 'position: fixed; top: 0; right: 0';
// Appending an element that is already in the document moves it, so repeated tests do not pile up
// copies.
beforeEach(() => document.body.append(bars.location, bars.actions));

/** An area under the top bar. */
const area = (content: ReactNode) => (
  <div style={{ height: 600 }}>
    <TopBarSlotsContext value={bars}>{content}</TopBarSlotsContext>
  </div>
);
const learn = (active = true) =>
  area(<EmbeddedSection site="simpleclub" section="learn" icon="graduationCap" active={active} />);

test('opens by itself when somebody comes, and after it was ended only for whoever comes back', async () => {
  const site = fakeSite('simpleclub', 'simpleclub.test');
  const { show } = renderInWindow(learn(false), { api: site.api });
  // An area that nobody looks at shows the loading text and opens nothing.
  await waitFor(() => expect(screen.getByRole('status')).toHaveTextContent('simpleclub wird geladen'));
  expect(site.opened).not.toHaveBeenCalled();
  show(learn());
  expect(await screen.findByText('simpleclub · simpleclub.test')).toBeVisible();

  await press('simpleclub beenden');
  // Ended by hand, the site stays closed as long as the person stays; the start button is there
  // instead.
  expect(await button('simpleclub öffnen')).toBeVisible();
  show(learn(false));
  show(learn());
  await screen.findByText('simpleclub · simpleclub.test');
  // One opening for the first visit and one for the return, none for the time in between.
  expect(site.opened).toHaveBeenCalledTimes(2);

  // Ended elsewhere while nobody looked, it is no one's wish to have it closed.
  show(learn(false));
  site.become({ open: false });
  show(learn());
  await waitFor(() => expect(site.opened).toHaveBeenCalledTimes(3));
});

test('what did not open says why, and can be tried again', async () => {
  const site = fakeSite('lernzeitkonto', 'lernzeitkonto.test');
  // Only the first attempt fails; the press on the button below gets the fake's usual answer.
  site.opened.mockResolvedValueOnce(unreachable);
  renderInWindow(area(<EmbeddedSection site="lernzeitkonto" section="lernzeitkonto" icon="hourglass" active />), {
    api: site.api,
  });
  expect(await screen.findByText('Lernzeitkonto ließ sich nicht öffnen.')).toBeVisible();
  await press('Lernzeitkonto öffnen');
  // The area says already which site it is.
  expect(await screen.findByText('lernzeitkonto.test')).toBeVisible();

  site.become({ failed: true });
  // Once as the summary in the top bar and once as the message on the stage.
  expect(screen.getAllByText('Lernzeitkonto ist nicht erreichbar')).toHaveLength(2);
  await press('Neu laden');
  expect(site.commanded).toHaveBeenCalledWith('reload');
});

test('the site lies where its stage is, as long as the area is on screen', async () => {
  const site = fakeSite('simpleclub', 'simpleclub.test');
  const { show } = renderInWindow(learn(), { api: site.api });
  await screen.findByText('simpleclub · simpleclub.test');
  const stage = document.querySelector('[data-site]');
  // Measures afresh with each call, so the expected place follows the resized window. A missing
  // stage gives zeros, which the check for the height catches.
  const place = () => {
    const { x, y, width, height } = stage?.getBoundingClientRect() ?? new DOMRect();
    return { x, y, width, height };
  };
  // Exactly one placement after opening, with the stage's own rectangle.
  expect(site.placed.mock.calls).toEqual([[place()]]);
  expect(place().height).toBeGreaterThan(500);

  await page.viewport(900, 700);
  await waitFor(() => expect(site.placed).toHaveBeenLastCalledWith(place()));
  show(learn(false));
  // Null takes the site off the screen, and it is sent without waiting for anything.
  expect(site.placed).toHaveBeenLastCalledWith(null);
});

test('gives way to what lies over it, behind a picture of itself', async () => {
  const site = fakeSite('simpleclub', 'simpleclub.test');
  const menu = <div role="menu" style={{ position: 'fixed', top: 0, right: 0, width: 200, height: 120 }} />;
  const { show } = renderInWindow(learn(), { api: site.api });
  await screen.findByText('simpleclub · simpleclub.test');
  // Checked inside the call, because the order matters: the picture has to be visible at the
  // moment the site is told to give way.
  site.covered.mockImplementation((covered) => {
    if (covered) expect(document.querySelector('[data-site] img')).toBeVisible();
  });
  const with_ = (more: ReactNode) => (
    <>
      {learn()}
      {more}
    </>
  );
  show(with_(menu));
  await waitFor(() => expect(site.covered.mock.calls).toEqual([[true]]));
  show(with_(null));
  await waitFor(() => expect(site.covered.mock.calls).toEqual([[true], [false]]));

  // The menu has closed before the picture is there: the site stays.
  let answerLate = (): void => undefined;
  // The second capture stays unanswered until answerLate is called, so the menu can close first.
  site.captured.mockReturnValueOnce(new Promise((answer) => (answerLate = () => answer(unreachable))));
  show(with_(menu));
  await waitFor(() => expect(site.captured).toHaveBeenCalledTimes(2));
  show(with_(null));
  // The closing menu sends false, although no true went out for its opening.
  await waitFor(() => expect(site.covered).toHaveBeenCalledTimes(3));
  answerLate();
  // The second frame callback runs after the first frame was drawn, which gives a wrong late call
  // the time to show up.
  await new Promise((painted) => requestAnimationFrame(() => requestAnimationFrame(painted)));
  expect(site.covered.mock.calls).toEqual([[true], [false], [false]]);
});
