/*
 * Catches mouse, wheel and key events on the window in the capture phase, before they reach the
 * page's elements, and passes them to a view as messages on the Line. The map of views belongs to
 * the caller and is read anew for each mouse event, so a view that has moved or been hidden counts
 * at once.
 */
import type { Line } from './line';
import type { PaintedView } from './views';
import { virtualKey } from './virtualKeys';

const mouse = {
  mousedown: 'mousePressed',
  mouseup: 'mouseReleased',
  mousemove: 'mouseMoved',
  wheel: 'mouseWheel',
} as const;
const swallowed = ['click', 'dblclick', 'contextmenu', 'pointerdown', 'pointerup'];

/** Hands to the topmost view what a person does over it, and the keys to the view that was last pressed. */
export function passInput(line: Line, views: ReadonlyMap<number, PaintedView>): void {
  let focused: number | undefined;
  const under = ({ clientX, clientY }: MouseEvent): { id: number; x: number; y: number } | undefined => {
    // A Map keeps the order of insertion, so reversed it tries the view added last first. With a
    // view at x 100 and y 50, a pointer at 130, 60 gives 30, 10.
    for (const [id, { place }] of [...views].reverse()) {
      const x = clientX - (place?.x ?? 0);
      const y = clientY - (place?.y ?? 0);
      if (place && x >= 0 && y >= 0 && x < place.width && y < place.height) return { id, x, y };
    }
    return undefined;
  };
  const keep = (event: Event): void => {
    event.stopImmediatePropagation();
    event.preventDefault();
  };

  // These are only kept from the page where a view covers it; no message is sent for them.
  for (const type of swallowed) addEventListener(type, (event) => under(event as MouseEvent) && keep(event), true);
  for (const [name, type] of Object.entries(mouse)) {
    const pass = (event: Event): void => {
      const view = under(event as MouseEvent);
      // Comes before the return, so a press beside all views clears the focus and the keys go to
      // the page again.
      if (type === 'mousePressed') focused = view?.id;
      if (!view) return;
      keep(event);
      const { deltaX, deltaY } = event instanceof WheelEvent ? event : { deltaX: 0, deltaY: 0 };
      const isPress = type === 'mousePressed' || type === 'mouseReleased';
      const press = isPress ? ({ button: 'left', clickCount: 1 } as const) : {};
      line.tell({ kind: 'mouse', view: view.id, input: { type, x: view.x, y: view.y, deltaX, deltaY, ...press } });
    };
    // Browsers may treat wheel listeners on the window as passive, and then preventDefault in keep
    // would do nothing.
    addEventListener(name, pass, { capture: true, passive: false });
  }
  for (const name of ['keydown', 'keyup'] as const) {
    const pass = (event: KeyboardEvent): void => {
      if (focused === undefined) return;
      keep(event);
      const { key, code, altKey, ctrlKey, metaKey, shiftKey } = event;
      // One bit for each key: Ctrl with Shift gives 2 + 8 = 10.
      const modifiers = (altKey ? 1 : 0) + (ctrlKey ? 2 : 0) + (metaKey ? 4 : 0) + (shiftKey ? 8 : 0);
      const text = key === 'Enter' ? '\r' : key.length === 1 ? key : '';
      const type = name === 'keyup' ? 'keyUp' : text ? 'keyDown' : 'rawKeyDown';
      const input = {
        type,
        key,
        code,
        modifiers,
        windowsVirtualKeyCode: virtualKey(key),
        ...(text ? { text } : {}),
      } as const;
      line.tell({ kind: 'key', view: focused, input });
    };
    addEventListener(name, pass, true);
  }
}
