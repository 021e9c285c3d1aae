import type { MailSendResult } from '../../../bridge/mail';
import { AppError, asUnconfirmed, errorCode } from '../../errors';
import { isErrorPage, isSignInUrl } from '../answers';
import type { IliasClient } from '../client';
import type { Page } from '../page';
import { queryParam } from '../urls';
import { mailWrite } from './changes';
import { parseComposeForm, type ComposeFieldName, type ComposeForm } from './composeForm';
import { parseMailMessages, type MailFormCommand } from '../forms/mailForm';
import { getInbox } from './listFolder';
import { lastInboxListing } from './mailbox';
import { fetchMailForm } from './mailRoute';
import { isMailList } from './mailTable';
import { openedDraft } from './openedDraft';
import { mailPayload, type MailMode, type OutgoingMail } from './outgoing';
import { postMailForm } from '../forms/postForm';

/** The platform delivers to everyone before it answers. */
const timeToDeliverMs = 60_000;

const kinds = {
  send: {
    command: 'sendMessage',
    button: 'Mail versenden',
    failed: 'send the message',
    nothing: 'message was not sent',
    unconfirmed: 'zUdirav did not confirm the message. Check the "Gesendete" folder before sending it again.',
  },
  draft: {
    command: 'saveDraft',
    button: 'Als Entwurf speichern',
    failed: 'save the draft',
    nothing: 'draft was not saved',
    unconfirmed: 'zUdirav did not confirm the draft. Check the "Entwürfe" folder before saving it again.',
  },
} as const satisfies Readonly<Record<MailMode, Readonly<Record<string, string>>>>;

export const sendMail = (client: IliasClient, message: unknown): Promise<MailSendResult> =>
  writeMail(client, message, 'send');

export const saveMailDraft = (client: IliasClient, message: unknown): Promise<MailSendResult> =>
  writeMail(client, message, 'draft');

function writeMail(client: IliasClient, message: unknown, mode: MailMode): Promise<MailSendResult> {
  client.assertAuthenticated();
  return mailWrite(client, async () => {
    const mail = mailPayload(message, mode);
    // What else the app asks for meanwhile would take the platform's message away, or bring an old state back.
    const release = client.holdBackground();
    try {
      if (mode === 'draft') await freeOpenedDraft(client, mail);
      return await postComposeForm(client, mail, mode);
    } finally {
      release();
    }
  });
}

/**
 * The platform saves the next draft over the one that was last opened, unless that is saved first, as it is. For one
 * that is gone for good there is nothing to save: the platform then loses the next draft, whatever it says, so this
 * mail is handed over once in vain.
 */
async function freeOpenedDraft(client: IliasClient, mail: OutgoingMail): Promise<void> {
  const opened = openedDraft(client);
  const { address } = opened;
  if (address === undefined) return;
  const forget = (): void => {
    if (opened.address === address) opened.address = undefined;
  };
  let page = await client.fetchIliasPage(address);
  if (isErrorPage(page)) {
    // So the platform answers for a draft that is gone, and for any other when it is in trouble.
    if (!(await isDraftThere(client, queryParam(address, 'mail_id')))) {
      await postComposeForm(client, mail, 'draft');
      forget();
      return;
    }
    page = await client.fetchIliasPage(address);
  }
  const form = parseComposeForm(page, client.baseUrl);
  const command = form?.commands.find((one) => one.command === kinds.draft.command);
  if (form && command) {
    const answer = await postMailForm(client, form, { command, referer: address });
    // Any other page leaves open whether it was saved.
    if (isMailList(answer) && parseMailMessages(answer).failure.length === 0) {
      forget();
      return;
    }
  }
  throw new AppError(
    'ecampus-unavailable',
    'A draft is open in a window of zUdirav, and zUdirav would save this one over it. Nothing was saved.',
  );
}

/** Whether a draft is listed where it was written, or where it was thrown away. */
async function isDraftThere(client: IliasClient, mailId: string | undefined): Promise<boolean> {
  const { folders } = lastInboxListing(client) ?? (await getInbox(client));
  for (const { id, type } of folders) {
    if (type !== 'drafts' && type !== 'trash') continue;
    const { messages } = await getInbox(client, id);
    if (messages.some((mail) => mail.id === mailId)) return true;
  }
  return false;
}

async function fetchComposeForm(
  client: IliasClient,
): Promise<{ readonly form: ComposeForm; readonly address: string }> {
  const found = await fetchMailForm(client, 'mailCompose', { command: 'mailUser', parse: parseComposeForm });
  if (found) return found;
  throw new Error('zUdirav did not open the compose form. Mail may not be available for this account.');
}

/** What the form gets, by the platform's names of its fields. */
function valuesFor(form: ComposeForm, { to, cc, bcc, subject, message }: OutgoingMail): ReadonlyMap<string, string> {
  const { aliases, fields } = form;
  const recipients = (list: readonly string[]): string =>
    aliases ? list.map(encodeURIComponent).join(',') : list.join(', ');
  const values: Readonly<Record<ComposeFieldName, string>> = {
    rcp_to: recipients(to),
    rcp_cc: recipients(cc),
    rcp_bcc: recipients(bcc),
    m_subject: subject,
    m_message: message,
  };
  const names = Object.keys(values) as readonly ComposeFieldName[];
  const nameOf = (name: ComposeFieldName): string => aliases?.[name] ?? name;
  const fieldOf = (name: ComposeFieldName) => fields.find((field) => field.name === nameOf(name));
  const longest = fieldOf('m_subject')?.maxLength;
  if (longest !== undefined && subject.length > longest) {
    throw new Error(`The subject can be at most ${longest} characters long.`);
  }
  const missing = names.filter((name) => !fieldOf(name));
  if (missing.length > 0) {
    throw new Error(`The compose form has no ${missing.join(', ')} field. Nothing was sent.`);
  }
  return new Map([
    ...names.map((name) => [nameOf(name), values[name]] as const),
    ...(aliases?.use_placeholders ? [[aliases.use_placeholders, '0'] as const] : []),
  ]);
}

async function postComposeForm(client: IliasClient, mail: OutgoingMail, mode: MailMode): Promise<MailSendResult> {
  const { command: name, button } = kinds[mode];
  const { form, address } = await fetchComposeForm(client);
  const command = form.commands.find((one) => one.command === name);
  if (!command) throw new Error(`The compose form has no "${button}" button. Nothing was sent.`);
  const changes = valuesFor(form, mail);
  client.throwIfEnded();
  const answer = await postMail(client, form, { command, changes, referer: address });
  return resultOf(answer, mail, mode, client.baseUrl);
}

interface Post {
  readonly command: MailFormCommand;
  readonly changes: ReadonlyMap<string, string>;
  readonly referer: string;
}

/** Once the mail has left, only the platform's own answer to it can say that it was not taken. */
async function postMail(client: IliasClient, form: ComposeForm, { command, changes, referer }: Post): Promise<Page> {
  let firstRedirect: string | undefined;
  const answer = postMailForm(client, form, {
    command,
    changes,
    referer,
    without: new Set(['attachments[]', 'use_placeholders']),
    way: {
      timeoutMs: timeToDeliverMs,
      follows: (target) => {
        firstRedirect ??= target;
        return true;
      },
    },
  });
  try {
    return await answer;
  } catch (failure) {
    const isSignInPage = firstRedirect === undefined || isSignInUrl(firstRedirect, client.baseUrl);
    if (errorCode(failure) === 'session-expired' && isSignInPage) throw failure;
    throw asUnconfirmed(failure);
  }
}

/** Nobody knows whether the platform has taken the mail. */
export const unconfirmed = (mode: MailMode): AppError =>
  new AppError('ecampus-unavailable', kinds[mode].unconfirmed, { reason: 'unconfirmed' });

function resultOf(answer: Page, { roles }: OutgoingMail, mode: MailMode, origin: string): MailSendResult {
  const { failed, nothing } = kinds[mode];
  const { success, info, failure } = parseMailMessages(answer);
  const refused = (): AppError => {
    const words = failure.join(' ');
    if (roles.length > 0 && words.includes('#')) {
      const message = `zUdirav did not ${failed}: a role recipient could not be resolved.`;
      return new AppError('refused', message, { reason: 'role-recipient-unresolved' });
    }
    return new AppError('refused', `zUdirav did not ${failed}: ${words}`, { ecampusMessage: words });
  };
  if (parseComposeForm(answer, origin)) {
    if (failure.length > 0) throw refused();
    const message = `zUdirav showed the compose form again without an error, so the ${nothing}.`;
    throw new AppError('ecampus-unavailable', message);
  }
  const confirmation = mode === 'send' ? success[0] : (info[0] ?? success[0]);
  if (confirmation !== undefined) return { confirmation };
  // The error page says what went wrong there, before the platform took the mail or behind it: that is no refusal.
  if (failure.length > 0 && !isErrorPage(answer)) throw refused();
  if (isMailList(answer)) return {};
  throw unconfirmed(mode);
}
