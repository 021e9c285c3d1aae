import { afterEach, beforeEach, expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import type { IliasClient } from '../client';
import { getContacts } from './contacts';
import { getMailSettings, saveMailSettings } from './settings';

const servers = await serversForTests();
const { mailboxes, people, repository } = servers.world;
const amira = people.named('azeidler');

let client: IliasClient;
beforeEach(async () => {
  Object.assign(mailboxes.writing, { incomingLocked: false, withoutSettings: false, loses: undefined });
  Object.assign(mailboxes.writing.settingsOf(amira), { incoming: '0', linebreak: '60', signature: '' });
  client = await signedInClient(servers);
});
afterEach(() => client.stopKeepAlive());

test('settings are read and saved, and the others stay as they are', async () => {
  expect(await getMailSettings(client)).toMatchObject({
    incomingType: 'local',
    incomingOptions: [{ type: 'local' }, { type: 'email', info: 'azeidler@example.org' }, { type: 'both' }],
    linebreak: 60,
    signature: '',
  });
  const signature = '\nViele Grüße\nAmira\n';
  const saved = await saveMailSettings(client, { incomingType: 'both', linebreak: 72, signature });
  expect(saved).toMatchObject({ incomingType: 'both', linebreak: 72 });
  expect(mailboxes.writing.settingsOf(amira)).toMatchObject({ incoming: '2', notification: true });
  expect((await getMailSettings(client)).signature.trim()).toBe('Viele Grüße\nAmira');
});

test('a signature with an emoji is saved, though the platform has a "?" in its place', async () => {
  const saved = await saveMailSettings(client, { signature: 'Viele Grüße 🎉\nAmira' });
  expect(saved.signature.trim()).toBe('Viele Grüße ?\nAmira');
});

test('a setting that cannot be changed, or is not kept, is named', async () => {
  const { writing } = mailboxes;
  await expect(saveMailSettings(client, { linebreak: 90 })).rejects.toThrow('no line length of 90 characters.');
  const signature = `${'a'.repeat(3997)}\n\n`;
  await expect(saveMailSettings(client, { signature })).rejects.toThrow('at most 4000 characters');
  writing.loses = 'signature';
  await expect(saveMailSettings(client, { linebreak: 55, signature: 'Neu' })).rejects.toMatchObject({
    reason: 'not-kept',
    message: 'zUdirav did not keep the signature. The mail settings may not be saved.',
  });
  writing.incomingLocked = true;
  expect((await getMailSettings(client)).incomingOptions.every(({ disabled }) => disabled)).toBe(true);
  await expect(saveMailSettings(client, { incomingType: 'email' })).rejects.toThrow('does not let you change');
  writing.withoutSettings = true;
  await expect(getMailSettings(client)).rejects.toThrow('They may be switched off for this account.');
});

test('what stands in the settings tells whether they were saved, and not the error page behind them', async () => {
  const { faults } = servers;
  faults.errorPage('cmd=post');
  await expect(saveMailSettings(client, { signature: 'Neu' })).rejects.toMatchObject({ reason: 'not-kept' });
  faults.errorPage('cmd=post', { acted: true });
  expect(await saveMailSettings(client, { signature: 'Neu' })).toMatchObject({ signature: 'Neu' });
});

test('everyone in the first twenty groups is in the address book once, by name', async () => {
  const [merve, lina] = [people.named('mcelik'), people.named('lwolff')];
  const added = Array.from({ length: 21 }, (_, at) =>
    repository.add({ kind: 'grp', title: `Projekt ${at}`, members: at === 20 ? [amira, lina] : [amira, merve] }),
  );
  const contacts = await getContacts(client);
  expect(contacts.slice(0, 3).map(({ name }) => name)).toEqual(['ahartwig', 'Amira Zeidler', 'Daniel Richter']);
  expect(contacts.find(({ login }) => login === 'mcelik')?.groups).toHaveLength(20);
  expect(contacts.some(({ login }) => login === 'lwolff')).toBe(false);
  for (const { refId } of added) repository.remove(refId);
});
