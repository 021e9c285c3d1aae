import { expect, test } from 'vitest';
import { bodyRedirect, carriesCredential, describeChain, isSafeLaunchUrl } from './handOver';
import { withoutQueries } from '../../urls';

const long = ' '.repeat(5000);

test.each<[string, string, string | undefined, string | undefined]>([
  ['the launch address', '<a href="ls3d://r?a=1&amp;b=2">', 'ls3d://r?a=1&b=2', 'body'],
  ['one in a long page', `${long}open('ls3d://r')`, 'ls3d://r', 'body'],
  [
    'a refresh',
    `<meta http-equiv=refresh content="0; URL = https://a.test/x?y=1&#38;z=2">`,
    'https://a.test/x?y=1&z=2',
    'meta',
  ],
  ['a refresh the other way round', `<meta content='1;url=/next' http-equiv='Refresh'>`, '/next', 'meta'],
  ['a script', `<script>window.location.href = "/next"</script>`, '/next', 'script'],
  ['a script that replaces', `location.replace('https://a.test/')`, 'https://a.test/', 'script'],
  ['a refresh in a long page', `${long}<meta http-equiv="refresh" content="0;url=/next">`, undefined, undefined],
  ['nothing', '<p>Willkommen</p>', undefined, undefined],
])('a page leads on by %s', (_name, body, target, via) => {
  expect(bodyRedirect(body)).toEqual(target === undefined ? undefined : { target, via });
});

test('only a plain address of the classroom reaches the system', () => {
  for (const url of ['ls3d://room?token=a%20b&backend=s16.a.test', 'ls3d:room'])
    expect(isSafeLaunchUrl(url)).toBe(true);
  for (const url of ['LS3D://room', 'ls3d://a b', 'ls3d://"&calc', 'file:///c:/x', `ls3d:${'a'.repeat(2044)}`])
    expect(isSafeLaunchUrl(url)).toBe(false);
});

test('a ticket in the address lets the program in', () => {
  expect(carriesCredential('ls3d://r?ssoToken=1')).toBe(true);
  expect(carriesCredential('ls3d://r?room=1&backend=token')).toBe(false);
});

test('messages name no ticket', () => {
  const hop = {
    url: 'https://a.test/in?ticket=1',
    status: 302,
    location: 'https://b.test/#token=2',
    via: 'header',
  } as const;
  expect(describeChain([hop])).toBe('302 https://a.test/in -> https://b.test/');
  expect(withoutQueries('connect to https://a.test/in?ticket=1 failed, ls3d://r?x=1')).toBe(
    'connect to https://a.test/in failed, ls3d://r',
  );
});

test('a message without end, in which each word may begin an address, takes no time', () => {
  const message = 'a.'.repeat(120_000);
  const before = process.cpuUsage();
  expect(withoutQueries(message)).toBe(message);
  // Read anew from each word, half a minute.
  expect(process.cpuUsage(before).user).toBeLessThan(5_000_000);
});
