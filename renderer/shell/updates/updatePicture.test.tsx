/*
 * Draws the update screen with an update that is being applied and runs the main process's page
 * scripts on it in their order: measure, brighten, restore. The numbers that measuring returns are
 * compared with the layout and the running animations, and the computed styles show what each
 * script leaves visible. The download step is the counterexample, for which measuring gives null.
 */
import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import {
  brighteningScript,
  measuringScript,
  restoringScript,
  type ScreenMeasure,
} from '../../../main/app/updates/handOver/pageScripts';
import type { UpdateState } from '../../../bridge/updates';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UpdateScreen } from './UpdateScreen';

/** As the main process runs it in the page. */
const run = (script: string) => (0, eval)(script) as Promise<ScreenMeasure | null>;
const nothing = (): void => undefined;

function Installing({ step }: Pick<UpdateState, 'step'>) {
  return (
    <UpdateScreen
      update={{ phase: 'applying', version: '2.8.0', step, percent: null, total: null }}
      runningVersion="2.7.1"
      versionBlocked={false}
      onDefer={nothing}
      onDismissFailure={nothing}
    />
  );
}

/**
 * Throws when nothing matches, so that a renamed class fails with its selector in the message.
 */
const styleOf = (selector: string): CSSStyleDeclaration => {
  const element = document.querySelector(selector);
  if (!element) throw new Error(`There is no ${selector}.`);
  return getComputedStyle(element);
};

test('the installer’s picture goes on where the window stopped', async () => {
  renderInWindow(<Installing step="install" />);
  // Gives undefined while the element or its animation does not exist yet. The comparison then
  // fails, and waitFor tries again.
  const timeOf = (selector: string) => document.querySelector(selector)?.getAnimations()[0]?.currentTime;
  // A cycle begins with the first frame, which a busy machine draws late.
  for (const moving of ['.update-fill', '.update-halo']) await waitFor(() => expect(timeOf(moving)).toBeGreaterThan(0));
  const measure = await run(measuringScript);
  expect(measure).toMatchObject({
    width: innerWidth,
    track: { width: 320, height: 4 },
    radius: 2,
    glow: { width: 152, height: 152 },
    fill: expect.stringMatching(/^#[0-9a-f]{6}$/) as string,
    background: expect.stringMatching(/^#[0-9a-f]{6}$/) as string,
  });
  // Two equal colours would both match the patterns above, so their difference is checked on its
  // own.
  expect(measure?.background).not.toBe(measure?.fill);
  // Both cycles run on behind the still picture.
  expect(timeOf('.update-halo')).toBeGreaterThanOrEqual(measure?.glowPhase ?? NaN);
  // A phase of zero would mean that the bar's cycle was read as if it had only just begun.
  expect(measure?.phase).toBeGreaterThan(0);
  expect([styleOf('.update-halo').opacity, styleOf('.update-fill').visibility]).toEqual(['0.14', 'hidden']);

  await run(brighteningScript);
  expect([styleOf('.update-lit').opacity, styleOf('.update-fill').visibility]).toEqual(['1', 'hidden']);

  // Not awaited on purpose of the check: the fill has to be visible as soon as the call returns,
  // not only once its promise settles.
  void run(restoringScript);
  expect(styleOf('.update-fill').visibility).toBe('visible');
});

test('while nothing installs there is no picture', async () => {
  // Only the step differs from the test before; the phase is 'applying' in both.
  renderInWindow(<Installing step="download" />);
  expect(await run(measuringScript)).toBeNull();
});
