import type { Input, KeyboardInputEvent } from 'electron';
import type { Protocol } from '../chromium/devtools';

type Modifier = NonNullable<KeyboardInputEvent['modifiers']>[number];

const bits = { alt: 1, control: 2, meta: 4, shift: 8 } as const;
const named: Readonly<Record<string, readonly [key: string, virtualKey: number]>> = {
  Backspace: ['Backspace', 8],
  Tab: ['Tab', 9],
  Return: ['Enter', 13],
  Enter: ['Enter', 13],
  Escape: ['Escape', 27],
  Space: [' ', 32],
  PageUp: ['PageUp', 33],
  PageDown: ['PageDown', 34],
  End: ['End', 35],
  Home: ['Home', 36],
  Left: ['ArrowLeft', 37],
  Up: ['ArrowUp', 38],
  Right: ['ArrowRight', 39],
  Down: ['ArrowDown', 40],
  Delete: ['Delete', 46],
};

/** A key as `sendInputEvent` names it. */
interface Key {
  readonly key: string;
  readonly virtualKey: number;
  readonly text?: string;
}

function keyOf(keyCode: string, shift: boolean): Key {
  const [key, virtualKey] = named[keyCode] ?? [];
  if (key !== undefined && virtualKey !== undefined) return { key, virtualKey, ...(key === ' ' ? { text: ' ' } : {}) };
  const functionKey = /^F(\d+)$/.exec(keyCode)?.[1];
  if (functionKey) return { key: keyCode, virtualKey: 111 + Number(functionKey) };
  const text = shift ? keyCode.toUpperCase() : keyCode.toLowerCase();
  return { key: text, virtualKey: keyCode.toUpperCase().charCodeAt(0), text };
}

const codeOf = ({ key }: Key): string =>
  /^[a-z]$/i.test(key) ? `Key${key.toUpperCase()}` : /^\d$/.test(key) ? `Digit${key}` : key === ' ' ? 'Space' : key;

export interface Press {
  /** What the app hears before the page does. */
  readonly announced: Input;
  /** What the page gets. */
  readonly sent: Protocol.Input.dispatchKeyEventParameters;
}

export function readKeyEvent({ type, keyCode, modifiers = [] }: KeyboardInputEvent): Press {
  const held = new Set<Modifier>(modifiers);
  const alt = held.has('alt');
  const control = held.has('control') || held.has('ctrl');
  const meta = held.has('meta') || held.has('command') || held.has('cmd');
  const shift = held.has('shift');
  const key = keyOf(keyCode, shift);
  const flags = { alt, control, meta, shift };
  const isDown = type !== 'keyUp';
  const pressed = (Object.keys(bits) as (keyof typeof bits)[]).reduce(
    (sum, name) => sum + (flags[name] ? bits[name] : 0),
    0,
  );
  return {
    announced: {
      ...flags,
      type: isDown ? 'keyDown' : 'keyUp',
      key: key.key,
      code: codeOf(key),
      isAutoRepeat: held.has('isautorepeat'),
      isComposing: false,
      location: 0,
      modifiers: [...held],
    },
    sent: {
      // As in Electron, a key that is pressed writes nothing; the event "char" does.
      type: type === 'char' ? 'char' : isDown ? 'rawKeyDown' : 'keyUp',
      key: key.key,
      code: codeOf(key),
      windowsVirtualKeyCode: key.virtualKey,
      modifiers: pressed,
      autoRepeat: held.has('isautorepeat'),
      ...(type === 'char' ? { text: key.text ?? '' } : {}),
    },
  };
}
