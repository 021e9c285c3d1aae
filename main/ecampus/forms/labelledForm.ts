import { hasChildren, isTag, isText, type AnyNode, type Element } from 'domhandler';
import { actionOf, methodOf, typeOf } from './mailForm';
import type { Page } from '../page';
import { lineOf, rawTextOf } from '../pageText';
import { queryParam } from '../urls';
import { displayTitle } from '../values';

export interface IliasFormField {
  readonly name: string;
  /** The input's type, or "textarea" or "select". */
  readonly type: string;
  readonly value: string;
  readonly label?: string;
  readonly required: boolean;
  readonly maxLength?: number;
  readonly readOnly?: true;
  /** Only of boxes to tick and choices. */
  readonly checked?: boolean;
}

/** A button that sends the form. */
export interface IliasSubmitCommand {
  readonly name: string;
  /** The X of a button named "cmd[X]". */
  readonly command?: string;
  readonly label: string;
  readonly kind: 'submit' | 'cancel' | 'save' | 'other';
}

export interface IliasForm {
  readonly actionUrl: string;
  readonly method: 'post' | 'get';
  /** Shows the platform that the form is its own. */
  readonly rtoken?: string;
  readonly fallbackCmd?: string;
  /** In the form's order. */
  readonly fields: readonly IliasFormField[];
  readonly submitCommands: readonly IliasSubmitCommand[];
}

const hasClass = ({ attribs }: Element, name: string): boolean => (attribs['class'] ?? '').split(/\s+/).includes(name);

/** The group of label and control that a control stands in. */
export function groupAround(control: Element): Element | undefined {
  let node = control.parent;
  while (node && !(isTag(node) && hasClass(node, 'form-group'))) node = node.parent;
  return node && isTag(node) ? node : undefined;
}

function withoutAsterisks(node: AnyNode): string {
  if (isText(node)) return node.data;
  if (isTag(node) && hasClass(node, 'asterisk')) return '';
  return hasChildren(node) ? node.children.map(withoutAsterisks).join('') : '';
}

/** What the form calls a control, and whether it marks it as required. */
export function labelOf(
  page: Page,
  form: Element,
  control: Element,
): { readonly text?: string; readonly required: boolean } {
  const id = control.attribs['id'];
  const own = id === undefined ? undefined : page.all('label', form).find(({ attribs }) => attribs['for'] === id);
  const group = own ? undefined : groupAround(control);
  const label = own ?? (group && page.first('.control-label', group));
  const meant = label?.attribs['for'];
  if (!label || (meant !== undefined && meant !== id)) return { required: false };
  const written = displayTitle(withoutAsterisks(label));
  const text = written.replace(/\s*\*$/, '');
  return { text, required: text !== written || page.first('.asterisk', label) !== undefined };
}

function commandKindOf(command: string, label: string): IliasSubmitCommand['kind'] {
  if (/savesub|submit/i.test(command) || /einreichen|submit/i.test(label)) return 'submit';
  if (/cancel/i.test(command) || /^(?:abbrechen|cancel)$/i.test(label)) return 'cancel';
  return /save/i.test(command) || /^(?:speichern|save)$/i.test(label) ? 'save' : 'other';
}

const silentTypes: ReadonlySet<string> = new Set(['button', 'reset', 'image', 'file']);

/** Reads any form of the platform with all that it would send. */
export function readForm(page: Page, form: Element, baseUrl: string): IliasForm | undefined {
  const actionUrl = actionOf(form, baseUrl);
  if (actionUrl === undefined) return undefined;
  const fields: IliasFormField[] = [];
  const commands = new Map<string, IliasSubmitCommand>();
  for (const control of page.all('input[name], textarea[name], select[name], button[name]', form)) {
    const { name = '', disabled } = control.attribs;
    if (disabled !== undefined) continue;
    const type = typeOf(control);
    if (type === 'submit') {
      const command = /^cmd\[(.*)\]$/.exec(name)?.[1];
      const label = lineOf(control) || (control.attribs['value'] ?? '');
      const kind = commandKindOf(command ?? '', label);
      if (!commands.has(name)) commands.set(name, { name, ...(command === undefined ? {} : { command }), label, kind });
    } else if (!silentTypes.has(type)) {
      fields.push(...fieldsOf(page, form, control, type));
    }
  }
  const rtoken = queryParam(actionUrl, 'rtoken') ?? fields.find(({ name }) => name === 'rtoken')?.value;
  const fallbackCmd = queryParam(actionUrl, 'fallbackCmd');
  return {
    actionUrl,
    method: methodOf(form) === 'post' ? 'post' : 'get',
    ...(rtoken === undefined ? {} : { rtoken }),
    ...(fallbackCmd === undefined ? {} : { fallbackCmd }),
    fields,
    submitCommands: [...commands.values()],
  };
}

/** A control's field; a list in which several are chosen has as many. */
function fieldsOf(page: Page, form: Element, control: Element, type: string): readonly IliasFormField[] {
  const { name = '', value, checked, readonly, required, maxlength } = control.attribs;
  const label = labelOf(page, form, control);
  const maxLength = Number.parseInt(maxlength ?? '', 10);
  const field = {
    name,
    type,
    ...(label.text === undefined ? {} : { label: label.text }),
    required: required !== undefined || label.required,
    ...(maxLength > 0 ? { maxLength } : {}),
    ...(readonly === undefined ? {} : { readOnly: true as const }),
  };
  switch (type) {
    case 'select': {
      const options = page.all('option', control);
      const chosen = options.filter(({ attribs }) => attribs['selected'] !== undefined);
      return (chosen.length > 0 ? chosen : options.slice(0, 1)).map((option) => ({
        ...field,
        value: option.attribs['value'] ?? lineOf(option),
      }));
    }
    case 'textarea':
      return [{ ...field, value: rawTextOf(control) }];
    case 'checkbox':
    case 'radio':
      return [{ ...field, value: value ?? 'on', checked: checked !== undefined }];
    default:
      return [{ ...field, value: value ?? '' }];
  }
}

const notWritten: ReadonlySet<string> = new Set(['hidden', 'checkbox', 'radio', 'select']);

/** Whether a person can write into a field. */
export const isTextField = ({ type, readOnly }: IliasFormField): boolean => !readOnly && !notWritten.has(type);
