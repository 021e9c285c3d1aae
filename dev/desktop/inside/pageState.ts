import type { Line } from './line';

const isHeard = (media: HTMLMediaElement): boolean => !media.paused && !media.muted && media.volume > 0;

/** Tells when the page begins and ends to play sound. */
export function watchSound(line: Line): void {
  let on = false;
  const look = (): void => {
    const now = [...document.querySelectorAll<HTMLMediaElement>('audio, video')].some(isHeard);
    if (now !== on) line.tell({ kind: 'audible', on: now });
    on = now;
  };
  for (const type of ['playing', 'pause', 'ended', 'volumechange', 'emptied'])
    document.addEventListener(type, look, true);
}

/** The app decides whether a page may fill the screen, and hears when it does. */
export function guardFullScreen(line: Line): void {
  const request = Object.getOwnPropertyDescriptor(Element.prototype, 'requestFullscreen')?.value as
    Element['requestFullscreen'] | undefined;
  if (!request) return;
  Element.prototype.requestFullscreen = async function (options) {
    if (!(await line.ask({ kind: 'may-go-full-screen' }))) throw new TypeError('Permissions check failed');
    await request.call(this, options);
  };
  document.addEventListener('fullscreenchange', () => {
    line.tell({ kind: 'full-screen', on: document.fullscreenElement !== null });
  });
}

/** Keeps the page's objections to being left from the browser, whose own question nobody here could answer. */
export function holdObjections(): void {
  addEventListener('beforeunload', (event) => event.isTrusted && event.stopImmediatePropagation(), true);
}

/** The page is hidden when its window is, which the browser behind it does not know. */
export function followWindow(line: Line): void {
  let hidden = false;
  Object.defineProperties(document, {
    hidden: { get: () => hidden },
    visibilityState: { get: () => (hidden ? 'hidden' : 'visible') },
  });
  line.listen((message) => {
    if (message.kind !== 'visible' || hidden === !message.on) return;
    hidden = !message.on;
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  });
}
