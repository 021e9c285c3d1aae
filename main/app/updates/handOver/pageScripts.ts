/*
 * What the window's page runs while the picture of its update screen is taken. The class names and the cycles are those
 * of the update screen's styles.
 */

export interface PageRect {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/** Where things are on the update screen, in the page's pixels. */
export interface ScreenMeasure {
  readonly width: number;
  readonly track: PageRect | null;
  readonly radius: number;
  readonly fill: string | null;
  readonly background: string | null;
  /** Where the endless bar stands in its cycle, in milliseconds. */
  readonly phase: number;
  /** The halo with some room around it, while it pulses. */
  readonly glow: PageRect | null;
  readonly glowPhase: number;
}

/** A window behind others gets no frames. */
const frame = `() => new Promise((done) => {
  const late = setTimeout(done, 50);
  requestAnimationFrame(() => { clearTimeout(late); done(); });
})`;

/** Answers a \`ScreenMeasure\`, or null without an update screen that installs; leaves the pulse at its lowest. */
export const measuringScript = `(async () => {
  const frame = ${frame};
  const find = () => document.querySelector('.update-screen [data-step="install"]');
  let card = find();
  for (let tries = 1; !card && tries < 60; tries++) {
    await frame();
    card = find();
  }
  if (!card) return null;
  const screen = card.closest('.update-screen');
  const isEndless = (animation) => animation.effect?.getComputedTiming().iterations === Infinity;
  const ending = screen.getAnimations({ subtree: true }).filter((animation) => !isEndless(animation));
  await Promise.all(ending.map((animation) => animation.finished.catch(() => undefined)));
  document.documentElement.dataset.updateCapture = 'low';
  await frame();
  await frame();

  const track = card.querySelector('.update-track');
  const fill = card.querySelector('.update-fill');
  const halo = card.querySelector('.update-halo');
  const rect = (element, grown = 0) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { left: left - grown, top: top - grown, width: width + 2 * grown, height: height + 2 * grown };
  };
  const hex = (colour) => {
    const pixel = new OffscreenCanvas(1, 1).getContext('2d');
    pixel.fillStyle = colour;
    pixel.fillRect(0, 0, 1, 1);
    const [red, green, blue] = pixel.getImageData(0, 0, 1, 1).data;
    return '#' + [red, green, blue].map((value) => value.toString(16).padStart(2, '0')).join('');
  };
  const colourOf = (element) => element && hex(getComputedStyle(element).backgroundColor);
  const endless = (element) => element?.getAnimations().find(isEndless);
  const pulse = endless(halo);
  return {
    width: innerWidth,
    track: track && rect(track),
    // However large it is given, no corner is rounder than this.
    radius: track ? Math.min(parseFloat(getComputedStyle(track).borderTopLeftRadius) || 0, track.offsetHeight / 2) : 0,
    fill: colourOf(fill),
    background: colourOf(screen.querySelector('.dialog-panel')),
    phase: endless(fill)?.currentTime ?? 0,
    glow: pulse ? rect(halo, 12) : null,
    glowPhase: pulse?.currentTime ?? 0,
  };
})()`;

export const brighteningScript = `(async () => {
  const frame = ${frame};
  document.documentElement.dataset.updateCapture = 'high';
  await frame();
  await frame();
})()`;

export const restoringScript = 'delete document.documentElement.dataset.updateCapture;';
