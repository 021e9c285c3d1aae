import type { Input } from 'electron';

/** What a browser's window does with a key before its page gets it. */
export type WindowCommand = 'reload' | 'zoom-in' | 'zoom-out' | 'zoom-reset' | 'back' | 'forward';

type Key = Pick<Input, 'type' | 'key' | 'control' | 'alt' | 'shift' | 'meta'>;

const withControl: Readonly<Record<string, WindowCommand>> = {
  '+': 'zoom-in',
  '=': 'zoom-in',
  '-': 'zoom-out',
  '0': 'zoom-reset',
};

/** What a key asks of the window around a site; null leaves it to the page. */
export function windowCommand({ type, key, control, alt, shift, meta }: Key): WindowCommand | null {
  if (type !== 'keyDown' || meta) return null;
  if (alt) {
    if (control || shift) return null;
    if (key === 'ArrowLeft') return 'back';
    return key === 'ArrowRight' ? 'forward' : null;
  }
  if (key === 'F5') return 'reload';
  if (!control) return null;
  if (key.toLowerCase() === 'r') return 'reload';
  // Many keyboards have the plus on a key that needs Shift; what else lies there means something else.
  return shift && key !== '+' ? null : (withControl[key] ?? null);
}

const step = 0.5;
const furthest = 6;
const changes: Partial<Record<WindowCommand, number>> = { 'zoom-in': step, 'zoom-out': -step };

/** The level that a page is zoomed to after a command. */
export function zoomAfter(level: number, command: WindowCommand): number {
  if (command === 'zoom-reset') return 0;
  const change = changes[command];
  if (change === undefined) return level;
  const nearest = Math.round(level / step) * step;
  return Math.min(furthest, Math.max(-furthest, nearest + change));
}
