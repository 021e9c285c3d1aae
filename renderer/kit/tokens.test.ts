/*
 * Measures the contrast of the design tokens as the browser resolves them. A span turns each token
 * into a colour, a canvas of one pixel lays translucent colours over each other, and luminance and
 * contrast compute the ratio from that pixel. The pairs hold token names, which are resolved anew
 * for each theme and accent.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { accents } from './look/appearance';
import './tokens.css';
import { tints } from './look/tints';

const probe = document.createElement('span');
const brush = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true });

beforeAll(() => document.body.append(probe));
afterAll(() => probe.remove());

/**
 * Depends on the theme, accent and tint set at the moment of the call, and on the probe being in
 * the document.
 */
const colour = (token: string): string => {
  probe.style.color = `var(${token})`;
  return getComputedStyle(probe).color;
};

/** How bright colours are that lie on each other, the last on top. */
function luminance(layers: readonly string[]): number {
  if (!brush) throw new Error('There is no canvas to mix colours on.');
  for (const layer of layers) {
    brush.fillStyle = layer;
    brush.fillRect(0, 0, 1, 1);
  }
  // Undoes the sRGB curve: byte 128 is 0.502 of full and becomes about 0.216. The fourth byte,
  // alpha, is left out.
  const [red = 0, green = 0, blue = 0] = [...brush.getImageData(0, 0, 1, 1).data].map((byte) => {
    const value = byte / 255;
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/**
 * The front is painted over its ground, as it may be translucent itself. Sorting makes the order
 * of bright and dark irrelevant: black on white gives 1.05 / 0.05 = 21, equal colours give 1.
 */
function contrast(ground: readonly string[], front: string): number {
  const [dark = 0, light = 0] = [luminance(ground), luminance([...ground, front])].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

const surfaces = ['--sheet', '--panel', '--box', '--raised', '--scene-morning', '--scene-day', '--scene-night'];
const grounds = [
  ['--frame'],
  ['--frame', '--frame-hover'],
  ...surfaces.flatMap((surface) => [[surface], [surface, '--hover']]),
  ...['--sheet', '--panel', '--box', '--raised'].map((surface) => [surface, '--selected']),
];
const texts = ['--text', '--text-2', '--accent-text', '--danger-text', '--warning-text', '--success-text'];
const fills = ['--control-fill', '--control-fill-hover', '--control-fill-pressed', '--control-chosen'];

const readable: readonly (readonly [ground: readonly string[], front: string])[] = [
  ...grounds.flatMap((ground) => texts.map((text) => [ground, text] as const)),
  ...['--frame', ...surfaces].flatMap((surface) => [
    [[surface, '--control-fill'], '--text-2'] as const,
    ...fills.map((fill) => [[surface, fill], '--text'] as const),
  ]),
  ...['accent', 'danger'].flatMap((kind) =>
    ['', '-hover', '-pressed'].map((state) => [[`--${kind}-fill${state}`], `--on-${kind}`] as const),
  ),
  ...['danger', 'warning'].flatMap((kind) =>
    ['--text', `--${kind}-text`].map((text) => [[`--${kind}-soft`], text] as const),
  ),
];
const visible = grounds.flatMap((ground) => ['--line-control', '--accent-line'].map((line) => [ground, line] as const));

test.each(['light', 'dark'])('in the %s theme everything can be read and every edge be seen', (theme) => {
  document.documentElement.dataset.resolvedTheme = theme;
  // Gathers the failures, so that one run names every pair that is too faint.
  const faint: string[] = [];
  const check = (least: number, ground: readonly string[], front: string, what: string) => {
    const value = contrast(ground, front);
    if (value < least) faint.push(`${what}: ${value.toFixed(2)}`);
  };
  for (const accent of accents) {
    document.documentElement.dataset.accent = accent;
    for (const [least, pairs] of [
      [4.5, readable],
      [3, visible],
    ] as const) {
      for (const [ground, front] of pairs) {
        check(least, ground.map(colour), colour(front), `${accent}, ${front} on ${ground.join(' with ')}`);
      }
    }
  }
  // Tints are set on the probe itself and checked once per theme, with the last accent still in
  // place.
  for (const tint of tints) {
    probe.dataset.tint = tint;
    check(4.5, [colour('--tint-ground')], colour('--tint-text'), `tint ${tint}`);
  }
  expect(faint).toEqual([]);
});
