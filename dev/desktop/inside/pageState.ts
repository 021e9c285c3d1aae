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

// No newer way makes an event that a page can answer as it answers the browser's.
/* eslint-disable @typescript-eslint/no-deprecated */
function objects(): boolean {
  const event = document.createEvent('BeforeUnloadEvent');
  event.initEvent('beforeunload', false, true);
  dispatchEvent(event);
  return event.defaultPrevented || event.returnValue !== '';
}
/* eslint-enable @typescript-eslint/no-deprecated */

/**
 * Keeps the page's objections to being left from the browser, whose own question nobody here could answer. They are told
 * from inside: a page that is being left answers no question from outside.
 */
export function tellObjections(line: Line): void {
  const isMain = window === window.top;
  const tell = (mayObject: boolean): void => line.tell({ kind: 'leaving', objects: mayObject && objects() });
  const hold = (event: Event): void => {
    if (!event.isTrusted) return;
    event.stopImmediatePropagation();
    // Only a page that somebody has used may keep them from going elsewhere.
    if (isMain) tell(navigator.userActivation.hasBeenActive);
  };
  addEventListener('beforeunload', hold, true);
  line.listen((message) => {
    // Electron closes a window as if somebody had used its page.
    if (message.kind === 'leave') tell(true);
  });
}

const pressKinds = { mousedown: 'mouseDown', keydown: 'rawKeyDown', touchend: 'touchEnd' } as const;

/** The app hears of each press and key, but for those in a frame of another site, which has a process of its own. */
export function tellPresses(line: Line): void {
  if (window.frameElement === null && window !== window.top) return;
  for (const [name, type] of Object.entries(pressKinds)) {
    const tell = (event: Event): void => {
      if (!event.isTrusted) return;
      const isRepeated = event instanceof KeyboardEvent && event.repeat;
      line.tell({ kind: 'pressed', press: { type, modifiers: isRepeated ? ['isautorepeat'] : [] } });
    };
    addEventListener(name, tell, true);
  }
}

/** Frames that nobody would see are never drawn. Answers the function that goes on with them. */
function holdFrames(isHidden: () => boolean): () => void {
  const nextFrame = requestAnimationFrame.bind(window);
  const waiting = new Map<number, FrameRequestCallback>();
  let asked = false;
  let last = 0;
  const ask = (): void => {
    if (asked || isHidden() || waiting.size === 0) return;
    asked = true;
    nextFrame((time) => {
      asked = false;
      if (isHidden()) return;
      // What these ask for comes with the next frame.
      for (const id of [...waiting.keys()]) {
        const draw = waiting.get(id);
        waiting.delete(id);
        try {
          draw?.(time);
        } catch (failure) {
          reportError(failure);
        }
      }
      ask();
    });
  };
  window.requestAnimationFrame = (draw) => {
    waiting.set(++last, draw);
    ask();
    return last;
  };
  window.cancelAnimationFrame = (id) => void waiting.delete(id);
  return ask;
}

/** The page is hidden when its window is, which the browser behind it does not know. */
export function followWindow(line: Line): void {
  let hidden = false;
  const goOn = holdFrames(() => hidden);
  Object.defineProperties(document, {
    hidden: { get: () => hidden },
    visibilityState: { get: () => (hidden ? 'hidden' : 'visible') },
  });
  line.listen((message) => {
    if (message.kind !== 'visible' || hidden === !message.on) return;
    hidden = !message.on;
    goOn();
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  });
}
