import { incomingTypes, type IncomingType, type MailSettings, type MailSettingsChanges } from '../../../bridge/mail';
import { AppError } from '../../errors';
import { isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import { isStored } from '../forms/isStored';
import { parseMailMessages } from '../forms/mailForm';
import { fetchMailForm } from './mailRoute';
import { postMailForm } from '../forms/postForm';
import { incomingValues, parseSettingsForm, type MailSettingsForm } from './settingsForm';

const maxSignatureLength = 4000;

async function fetchMailSettingsForm(
  client: IliasClient,
): Promise<{ readonly form: MailSettingsForm; readonly address: string }> {
  const found = await fetchMailForm(client, 'mailSettings', { command: 'showOptions', parse: parseSettingsForm });
  if (found) return found;
  throw new Error('zUdirav did not open the mail settings. They may be switched off for this account.');
}

export async function getMailSettings(client: IliasClient): Promise<MailSettings> {
  client.assertAuthenticated();
  return (await fetchMailSettingsForm(client)).form.settings;
}

export const isIncomingType = (value: unknown): value is IncomingType =>
  (incomingTypes as readonly unknown[]).includes(value);

/** What is to be changed, as far as the platform can take it. */
export function mailSettingsChanges(input: unknown): MailSettingsChanges {
  if (typeof input !== 'object' || input === null || Array.isArray(input)) throw new Error('Invalid mail settings.');
  const { incomingType, linebreak, signature } = input as Readonly<Record<string, unknown>>;
  if (incomingType !== undefined && !isIncomingType(incomingType)) {
    throw new Error("incomingType must be 'local', 'email' or 'both'.");
  }
  if (linebreak !== undefined && !(typeof linebreak === 'number' && Number.isInteger(linebreak))) {
    throw new Error('linebreak must be a whole number of characters.');
  }
  if (signature !== undefined) {
    if (typeof signature !== 'string') throw new Error('signature must be text.');
    // The platform counts a line break as two characters.
    if (Array.from(signature.replace(/\r\n?|\n/g, '\r\n')).length > maxSignatureLength) {
      throw new Error(`The signature can be at most ${maxSignatureLength} characters long.`);
    }
  }
  return {
    ...(incomingType === undefined ? {} : { incomingType }),
    ...(linebreak === undefined ? {} : { linebreak }),
    ...(signature === undefined ? {} : { signature }),
  };
}

/** Saves what has changed, and makes sure that the platform has kept it. */
export async function saveMailSettings(client: IliasClient, input: unknown): Promise<MailSettings> {
  client.assertAuthenticated();
  const changes = mailSettingsChanges(input);
  const release = client.holdBackground();
  try {
    const saved = await postSettings(client, changes);
    assertKept(changes, saved);
    return saved;
  } finally {
    release();
  }
}

async function postSettings(client: IliasClient, changes: MailSettingsChanges): Promise<MailSettings> {
  const { form, address } = await fetchMailSettingsForm(client);
  const values = valuesFor(form.settings, changes);
  const command = form.commands.find((one) => one.command === 'saveOptions');
  if (!command) throw new Error('The mail settings form has no "Speichern" button.');
  const answer = await postMailForm(client, form, { command, changes: values, referer: address });
  const words = parseMailMessages(answer).failure.join(' ');
  // The error page doesn't say whether the platform has kept them; reading them anew does.
  if (words !== '' && !isErrorPage(answer)) {
    throw new AppError('refused', `zUdirav did not save the mail settings: ${words}`, { ecampusMessage: words });
  }
  return parseSettingsForm(answer, client.baseUrl)?.settings ?? getMailSettings(client);
}

function valuesFor(settings: MailSettings, changes: MailSettingsChanges): ReadonlyMap<string, string> {
  const { incomingType, linebreak, signature } = changes;
  const values = new Map<string, string>();
  if (incomingType !== undefined && incomingType !== settings.incomingType) {
    const option = settings.incomingOptions.find(({ type }) => type === incomingType);
    if (!option || option.disabled) throw new Error('zUdirav does not let you change where incoming mail goes.');
    values.set('incoming_type', incomingValues[incomingType]);
  }
  if (linebreak !== undefined) {
    if (!settings.linebreakOptions.includes(linebreak)) {
      throw new Error(`zUdirav offers no line length of ${linebreak} characters.`);
    }
    values.set('linebreak', String(linebreak));
  }
  if (signature !== undefined) values.set('signature', signature);
  return values;
}

const namesOfSettings = {
  incomingType: 'where incoming mail goes',
  linebreak: 'the line length',
  signature: 'the signature',
} as const;

const listOf = new Intl.ListFormat('en-GB');

function assertKept(changes: MailSettingsChanges, saved: MailSettings): void {
  const lost = (['incomingType', 'linebreak', 'signature'] as const).filter(
    (name) => changes[name] !== undefined && !isStored(String(saved[name] ?? ''), String(changes[name])),
  );
  if (lost.length === 0) return;
  const what = listOf.format(lost.map((name) => namesOfSettings[name]));
  const message = `zUdirav did not keep ${what}. The mail settings may not be saved.`;
  throw new AppError('ecampus-unavailable', message, { reason: 'not-kept' });
}
