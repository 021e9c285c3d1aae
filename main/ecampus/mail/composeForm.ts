/*
 * Finds the form for writing a mail in a page and brings two kinds of markup into one shape. A
 * form with the class `c-form` is tried first and read by `parseKsComposeForm`; without one, the
 * older form is found by its id or name. The older form uses the fixed names of `ComposeFieldName`
 * itself, while the newer one's names are worked out from the order of its inputs and kept in
 * `aliases`. Either way the result is undefined if a field that is checked for is missing.
 */
import type { Element } from 'domhandler';
import type { Page } from '../page';
import { lineOf } from '../pageText';
import { absolutize, queryParam } from '../urls';
import { readMailForm, type MailForm, type MailFormCommand } from '../forms/mailForm';

export type ComposeFieldName = 'rcp_to' | 'rcp_cc' | 'rcp_bcc' | 'm_subject' | 'm_message';

/** The form in which the platform has a mail written. */
export interface ComposeForm extends MailForm {
  readonly folderId?: string;
  /** What stands in the message's field. */
  readonly message: string;
  /** Only in the newer form, which numbers its fields. */
  readonly aliases?: Readonly<Record<ComposeFieldName, string>> & { readonly use_placeholders?: string };
}

/** The forms that are sent to one of the platform's controls. */
export const formsPostingTo = (page: Page, control: string): readonly Element[] =>
  page.all('form').filter(({ attribs }) => (attribs['action'] ?? '').toLowerCase().includes(`cmdclass=${control}`));

/**
 * Compares whole class names, so `c-form__actions` does not pass for `c-form`.
 */
const hasClass = ({ attribs }: Element, name: string): boolean => (attribs['class'] ?? '').split(/\s+/).includes(name);

const folderOf = ({ actionUrl }: MailForm): Pick<ComposeForm, 'folderId'> => {
  const folderId = queryParam(actionUrl, 'mobj_id');
  // The key is left out, not set to undefined, when the address names no folder.
  return folderId === undefined ? {} : { folderId };
};

/**
 * Undefined means that there is no such field, and an empty string that it is empty. The checks
 * below depend on the difference.
 */
const valueOf = ({ fields }: MailForm, name: string): string | undefined =>
  fields.find((field) => field.name === name)?.value;

export function parseComposeForm(page: Page, origin: string): ComposeForm | undefined {
  const posting = formsPostingTo(page, 'ilmailformgui');
  const newer = posting.find((form) => hasClass(form, 'c-form'));
  // Once a newer form is there, its result stands, even undefined; the older markup is not tried
  // after it.
  if (newer) return parseKsComposeForm(page, newer, origin);

  const element = page.first('form#form_mail_compose_form, form[name="mail_compose_form"]') ?? posting[0];
  const form = element && readMailForm(page, element, origin);
  const message = form && valueOf(form, 'm_message');
  if (!form || message === undefined || valueOf(form, 'rcp_to') === undefined) return undefined;
  return { ...form, ...folderOf(form), message };
}

/** The form as the platform's newer controls write it. */
export function parseKsComposeForm(page: Page, element: Element, origin: string): ComposeForm | undefined {
  const form = readMailForm(page, element, origin);
  if (!form) return undefined;
  const inputs = (kind: string): readonly string[] =>
    page
      .all(`fieldset[data-il-ui-component="${kind}"]`, element)
      .map(({ attribs }) => attribs['data-il-ui-input-name'] ?? '');
  // The three tag inputs are told apart by their order alone. A fourth would make that order
  // doubtful, so the form is then refused.
  const [to, cc, bcc, ...others] = inputs('tag-field-input');
  const [[subject], [message]] = [inputs('text-field-input'), inputs('markdown-field-input')];
  // Each name must also belong to a field that `readMailForm` found. The names are tested again
  // one by one below because `every` doesn't narrow their types.
  const isWhole = [to, cc, bcc, subject, message].every((name) => name && valueOf(form, name) !== undefined);
  if (!isWhole || !to || !cc || !bcc || !subject || !message || others.length > 0) return undefined;

  const placeholders = page
    .all('fieldset[data-il-ui-component="section-field-input"] > .c-input__field > input[type="hidden"][name]', element)
    .at(-1)?.attribs['name'];
  // The order matters: `commands` and `message` come after the spread, so they replace anything of
  // that name in `form`.
  return {
    ...form,
    ...folderOf(form),
    commands: ksCommands(page, element, form, origin),
    message: withoutFrame(valueOf(form, message) ?? ''),
    aliases: {
      rcp_to: to,
      rcp_cc: cc,
      rcp_bcc: bcc,
      m_subject: subject,
      m_message: message,
      ...(placeholders ? { use_placeholders: placeholders } : {}),
    },
  };
}

/** Each button has an address of its own, and the one that sends has the form's. */
function ksCommands(page: Page, element: Element, form: MailForm, origin: string): readonly MailFormCommand[] {
  const buttons = page.all('.c-form__actions button', element);
  const commands = new Map<string, MailFormCommand>();
  const add = (button: Element | undefined, command: string | undefined, actionUrl: string): void => {
    // The first button for a command keeps it; later ones are passed over.
    if (!button || !command || commands.has(command)) return;
    commands.set(command, { name: '', command, label: lineOf(button), actionUrl });
  };
  // The sending button has no `formaction`, so it takes the form's own address. It is added before
  // the loop and therefore wins over a later button that also names `sendMessage`.
  if (form.fallbackCmd === 'sendMessage') {
    const plain = buttons.findLast(({ attribs }) => attribs['formaction'] === undefined);
    add(plain, 'sendMessage', form.actionUrl);
  }
  for (const button of buttons) {
    const address = button.attribs['formaction'];
    if (address === undefined) continue;
    const actionUrl = absolutize(`${origin}/`, address);
    add(button, queryParam(actionUrl, 'fallbackCmd'), actionUrl);
  }
  return [...commands.values()];
}

/** The text without the empty lines that the page's markup puts around it. */
const withoutFrame = (text: string): string => text.trimEnd().replace(/^\s*[\r\n]/, '');
