import { isTag, type Element } from 'domhandler';
import type { Page } from '../page';
import { around, lineOf, rawTextOf } from '../pageText';
import { absolutize, queryParam } from '../urls';
import { displayTitle } from '../values';

export interface MailFormField {
  readonly name: string;
  /** The input's type, or "textarea" or "select". */
  readonly type: string;
  readonly value: string;
  /** Only of boxes to tick and choices. */
  readonly checked?: boolean;
  readonly readOnly?: true;
  readonly required?: true;
  readonly maxLength?: number;
}

/** A button that sends the form. */
export interface MailFormCommand {
  readonly name: string;
  readonly command: string;
  readonly label: string;
  /** Where the button leads, when that is not where the form does. */
  readonly actionUrl?: string;
}

export interface MailForm {
  readonly actionUrl: string;
  readonly method: string;
  readonly rtoken?: string;
  readonly fallbackCmd?: string;
  readonly fields: readonly MailFormField[];
  readonly commands: readonly MailFormCommand[];
}

export const methodOf = ({ attribs }: Element): string => attribs['method']?.trim().toLowerCase() || 'get';

/** Where a form is sent to. */
export function actionOf({ attribs }: Element, origin: string): string | undefined {
  const action = attribs['action']?.trim();
  return action && URL.canParse(action, `${origin}/`) ? absolutize(`${origin}/`, action) : undefined;
}

const parameters = (actionUrl: string): Pick<MailForm, 'rtoken' | 'fallbackCmd'> => {
  const [rtoken, fallbackCmd] = [queryParam(actionUrl, 'rtoken'), queryParam(actionUrl, 'fallbackCmd')];
  return { ...(rtoken ? { rtoken } : {}), ...(fallbackCmd ? { fallbackCmd } : {}) };
};

/** Reads any form of the mailbox with all that it would send. */
export function readMailForm(page: Page, form: Element, origin: string): MailForm | undefined {
  const actionUrl = actionOf(form, origin);
  if (actionUrl === undefined) return undefined;
  const fields: MailFormField[] = [];
  const commands = new Map<string, MailFormCommand>();
  for (const control of page.all('input, textarea, select, button')) {
    const { name = '', disabled } = control.attribs;
    if (name === '' || disabled !== undefined || !belongsTo(control, form) || around('template', control)) continue;
    const type = typeOf(control);
    if (type === 'submit') {
      const command = /^cmd\[(.*)\]$/.exec(name)?.[1];
      if (command === undefined || commands.has(name)) continue;
      commands.set(name, { name, command, label: lineOf(control) || (control.attribs['value'] ?? '') });
    } else if (!['button', 'reset', 'image', 'file'].includes(type)) {
      const field = fieldOf(page, control, type);
      if (field) fields.push(field);
    }
  }
  return { actionUrl, method: methodOf(form), ...parameters(actionUrl), fields, commands: [...commands.values()] };
}

function belongsTo(control: Element, form: Element): boolean {
  const named = control.attribs['form'];
  return named === undefined ? around('form', control) === form : named !== '' && named === form.attribs['id'];
}

/** What kind of control it is: the type of an input or a button, or "textarea" or "select". */
export function typeOf({ name, attribs }: Element): string {
  const type = attribs['type']?.trim().toLowerCase();
  if (name === 'button') return type || 'submit';
  return name === 'input' ? type || 'text' : name;
}

function fieldOf(page: Page, control: Element, type: string): MailFormField | undefined {
  const { name = '', value, checked, readonly, required, maxlength } = control.attribs;
  const maxLength = Number.parseInt(maxlength ?? '', 10);
  const limits = {
    ...(readonly === undefined ? {} : { readOnly: true as const }),
    ...(required === undefined ? {} : { required: true as const }),
    ...(maxLength > 0 ? { maxLength } : {}),
  };
  switch (type) {
    case 'select': {
      const options = page.all('option', control);
      const chosen = options.findLast(({ attribs }) => attribs['selected'] !== undefined) ?? options[0];
      return chosen && { name, type, value: chosen.attribs['value'] ?? lineOf(chosen), ...limits };
    }
    case 'textarea':
      return { name, type, value: rawTextOf(control), ...limits };
    case 'checkbox':
    case 'radio':
      return { name, type, value: value ?? 'on', checked: checked !== undefined, ...limits };
    default:
      return { name, type, value: value ?? '', ...limits };
  }
}

/** What the platform says about a form that was sent. */
export interface MailStatusMessages {
  readonly success: readonly string[];
  readonly failure: readonly string[];
  readonly info: readonly string[];
}

const kinds = [
  ['alert-success', 'success'],
  ['alert-danger', 'failure'],
  ['alert-info', 'info'],
  ['alert-warning', 'info'],
] as const;

export function parseMailMessages(page: Page): MailStatusMessages {
  const messages = { success: [] as string[], failure: [] as string[], info: [] as string[] };
  for (const alert of page.all('div.alert')) {
    const classes = (alert.attribs['class'] ?? '').split(/\s+/);
    const kind = kinds.find(([name]) => classes.includes(name))?.[1];
    const items = page
      .all('li', alert)
      .map(lineOf)
      .filter((text) => text !== '');
    const text = [displayTitle(textBeside(alert)), items.join('; ')].filter((part) => part !== '').join(' ');
    if (kind && text !== '') messages[kind].push(text);
  }
  return messages;
}

/** An alert's text without its hidden heading and its lists. */
function textBeside(element: Element): string {
  return element.children
    .map((child) => {
      if (!isTag(child)) return rawTextOf(child);
      const isLeftOut = ['ul', 'ol'].includes(child.name) || /ilAccHeadingHidden/.test(child.attribs['class'] ?? '');
      return isLeftOut ? '' : textBeside(child);
    })
    .join('');
}
