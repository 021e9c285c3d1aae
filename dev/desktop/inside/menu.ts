/*
 * Turns a contextmenu event into one menu message on the Line, with the pointer's position and a
 * description of the element under it: whether it can be edited, what is selected and whether it
 * is a password field.
 */
import type { Line } from './line';
import type { MenuPlace } from './messages';

type Field = HTMLInputElement | HTMLTextAreaElement;

/**
 * An input without a text selection, such as a checkbox, has null here and does not count as a
 * field.
 */
const isField = (element: Element): element is Field =>
  element instanceof HTMLTextAreaElement || (element instanceof HTMLInputElement && element.selectionStart !== null);

const selectionIn = (field: Field | null): string =>
  field ? field.value.slice(field.selectionStart ?? 0, field.selectionEnd ?? 0) : String(getSelection() ?? '');

function placeOf(target: EventTarget | null): Omit<MenuPlace, 'x' | 'y'> {
  const element = target instanceof Element ? target : null;
  const field = element && isField(element) ? element : null;
  const isEditable = field
    ? !field.disabled && !field.readOnly
    : element instanceof HTMLElement && element.isContentEditable;
  return { isEditable, selection: selectionIn(field), isSecret: field?.type === 'password' };
}

/** The browser's own menu never shows: the app hears where somebody wants one, unless the page has one itself. */
export function tellMenus(line: Line): void {
  addEventListener('contextmenu', (event) => {
    if (event.defaultPrevented) return;
    event.preventDefault();
    line.tell({ kind: 'menu', at: { x: event.clientX, y: event.clientY, ...placeOf(event.target) } });
  });
}
