/*
 * Turns one keyboard event in the app's form into two: the input that the app hears of and the
 * parameters that the browser dispatches to the page. Both share the same key, code and modifiers.
 */
import type { Input, KeyboardInputEvent } from 'electron';
import type { Protocol } from '../chromium/devtools';
import { virtualKey } from '../inside/virtualKeys';

/** Keys that `sendInputEvent` calls otherwise than a page does. */
const renamed: Readonly<Record<string, string>> = {
  Return: 'Enter',
  Space: ' ',
  Left: 'ArrowLeft',
  Up: 'ArrowUp',
  Right: 'ArrowRight',
  Down: 'ArrowDown',
};

function codeOf(key: string): string {
  // Letters give the same code in either case, as in `KeyA` for `a` and `A`; a digit such as `7`
  // gives `Digit7`.
  if (/^[a-z]$/i.test(key)) return `Key${key.toUpperCase()}`;
  if (/^\d$/.test(key)) return `Digit${key}`;
  return key === ' ' ? 'Space' : key;
}

interface Press {
  /** What the app hears before the page does. */
  readonly announced: Input;
  /** What the page gets. */
  readonly sent: Protocol.Input.dispatchKeyEventParameters;
}

/**
 * Control, shift and `a` as keyDown give the key `A`, the code `KeyA` and the modifiers 2 + 8 =
 * 10, sent as `rawKeyDown`.
 */
export function readKeyEvent({ type, keyCode, modifiers = [] }: KeyboardInputEvent): Press {
  const holds = (...names: typeof modifiers): boolean => names.some((name) => modifiers.includes(name));
  const alt = holds('alt');
  const control = holds('control', 'ctrl');
  const meta = holds('meta', 'command', 'cmd');
  const shift = holds('shift');
  const name = renamed[keyCode] ?? keyCode;
  // Shift alone decides the case of a single character: `A` without shift becomes `a`. Longer
  // names such as `Enter` stay as they are.
  const key = name.length > 1 ? name : shift ? name.toUpperCase() : name.toLowerCase();
  const code = codeOf(key);
  const isAutoRepeat = holds('isautorepeat');
  // As in Electron, a key that is pressed writes nothing; the event "char" does.
  const sentType = type === 'keyDown' ? 'rawKeyDown' : type;
  // The app hears of `char` as a keyDown too, but only `char` carries text to the page.
  return {
    announced: {
      type: type === 'keyUp' ? 'keyUp' : 'keyDown',
      key,
      code,
      alt,
      control,
      meta,
      shift,
      isAutoRepeat,
      isComposing: false,
      location: 0,
      modifiers,
    },
    sent: {
      type: sentType,
      key,
      code,
      windowsVirtualKeyCode: virtualKey(key),
      modifiers: (alt ? 1 : 0) + (control ? 2 : 0) + (meta ? 4 : 0) + (shift ? 8 : 0),
      autoRepeat: isAutoRepeat,
      ...(type === 'char' ? { text: key } : {}),
    },
  };
}
