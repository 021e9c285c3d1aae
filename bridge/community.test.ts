import { expect, test } from 'vitest';
import { validDiscordInvite } from './community';

test.each([
  [' https://DISCORD.gg/abc-1 ', 'https://discord.gg/abc-1'],
  ['https://www.discord.com/invite/abc/', 'https://www.discord.com/invite/abc'],
  ['', null],
  [undefined, null],
  ['http://discord.gg/abc', null],
  ['https://discord.gg/abc?x=1', null],
  ['https://discord.gg:8443/abc', null],
  ['https://me:secret@discord.gg/abc', null],
  ['https://discord.com/abc', null],
  ['https://discord.com/invite/abc/more', null],
  ['https://discord.gg.example.org/abc', null],
  ['https://discord.gg/a', null],
])('the invitation %j is %j', (given, link) => {
  expect(validDiscordInvite(given)).toBe(link);
});
