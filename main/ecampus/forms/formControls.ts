import type { Element } from 'domhandler';
import type { Page } from '../page';
import { rawTextOf } from '../pageText';
import { textOf } from '../questions/pageRules';

/** One control of a form, as a browser would hold it. */
export interface FormControl {
  readonly name: string;
  /** "select", "textarea", or an input's type in lower case. */
  readonly type: string;
  readonly value: string;
  readonly checked: boolean;
  readonly element: Element;
}

export interface ReadForm {
  /** In the page's order, without buttons and whatever a browser never sends. */
  readonly controls: readonly FormControl[];
  /** What makes the form another one than it seems: "a control outside the form", "a select", "a file input". */
  readonly unexpected: readonly string[];
}

const buttonTypes: ReadonlySet<string> = new Set(['submit', 'button', 'reset', 'image']);
const isTicked = (type: string): boolean => type === 'radio' || type === 'checkbox';

const typeOf = ({ name, attribs }: Element): string =>
  name === 'input' ? (attribs['type'] ?? 'text').toLowerCase() : name;

function valueOf(page: Page, control: Element, type: string): string {
  if (type === 'textarea') return rawTextOf(control);
  if (type !== 'select') return control.attribs['value'] ?? (isTicked(type) ? 'on' : '');
  const option = page.first('option[selected]', control) ?? page.first('option', control);
  return option?.attribs['value'] ?? textOf(option);
}

/** A select of which more than one value may go out. */
const isManifold = (page: Page, select: Element): boolean =>
  select.attribs['multiple'] !== undefined || page.all('option[selected]', select).length > 1;

/** What a form holds. Controls count that lie in it, not those that only a script or a stray tag makes its own. */
export function formControls(page: Page, form: Element): ReadForm {
  const controls: FormControl[] = [];
  const unexpected: string[] = [];
  const { id } = form.attribs;
  if (id && page.all('[form]').some(({ attribs }) => attribs['form'] === id)) {
    unexpected.push('a control outside the form');
  }
  for (const element of page.all('input, select, textarea', form)) {
    const { name, disabled, checked } = element.attribs;
    const type = typeOf(element);
    if (!name || disabled !== undefined || buttonTypes.has(type)) continue;
    if (type === 'file') {
      unexpected.push('a file input');
      continue;
    }
    if (type === 'select' && isManifold(page, element)) unexpected.push('a select');
    controls.push({
      name,
      type,
      value: valueOf(page, element, type),
      checked: isTicked(type) && checked !== undefined,
      element,
    });
  }
  return { controls, unexpected };
}

/** The controls that a browser sends: what can be ticked, only when it is. */
export const sentControls = (controls: readonly FormControl[]): readonly FormControl[] =>
  controls.filter(({ type, checked }) => checked || !isTicked(type));

/** The fields as a posted form has them, repeated names included. */
export const formBody = (fields: Iterable<readonly [name: string, value: string]>): string =>
  new URLSearchParams(Array.from(fields, ([name, value]): [string, string] => [name, value])).toString();
