import type { WebUtils as Official } from 'electron';
import type { Line } from './line';

/** The same event once more, now that the app can ask for the paths. */
function again(event: Event, files: readonly File[]): Event {
  if (!(event instanceof DragEvent)) return new Event(event.type, { bubbles: true });
  const dataTransfer = new DataTransfer();
  for (const file of files) dataTransfer.items.add(file);
  const { clientX, clientY } = event;
  return new DragEvent(event.type, { bubbles: true, cancelable: true, composed: true, dataTransfer, clientX, clientY });
}

function filesOf(event: Event): readonly File[] {
  // Files that a script made have no path.
  if (event instanceof DragEvent) return event.isTrusted ? [...(event.dataTransfer?.files ?? [])] : [];
  return event.target instanceof HTMLInputElement ? [...(event.target.files ?? [])] : [];
}

/**
 * `webUtils.getPathForFile`. Only the browser knows where a file lies, and the app wants the answer at once: files that
 * a person chooses or drops are held back until their paths are known.
 */
export function knowFilePaths(line: Line): Pick<Official, 'getPathForFile'> {
  const paths = new WeakMap<File, string>();
  const hold = (event: Event): void => {
    const files = filesOf(event);
    const { target } = event;
    if (!target || files.every((file) => paths.has(file))) return;
    event.stopImmediatePropagation();
    event.preventDefault();
    // The runtime finds the files under this name.
    const name = `_${crypto.randomUUID()}`;
    Reflect.set(globalThis, name, files);
    void line.ask({ kind: 'file-paths', name }).then((found) => {
      Reflect.deleteProperty(globalThis, name);
      files.forEach((file, index) => paths.set(file, (found as readonly string[])[index] ?? ''));
      target.dispatchEvent(again(event, files));
    });
  };
  addEventListener('change', hold, true);
  addEventListener('drop', hold, true);
  return { getPathForFile: (file) => paths.get(file) ?? '' };
}
