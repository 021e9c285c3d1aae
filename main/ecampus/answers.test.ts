import { expect, test } from 'vitest';
import { classifyAnswer } from './answers';

const origin = 'https://zudirav.test';
const button = (tag: string): string => `<form action="x">${tag}</form>`;

test.each([
  ['the page that was asked for', '/ilias.php?ref_id=5', undefined, 'page'],
  ['the sign-in page, however it is written', '/LOGIN.php?target=crs_5', undefined, 'sign-in'],
  ['the start page of nobody', '/ilias.php?baseClass=ILSTARTUPGUI', undefined, 'sign-in'],
  ['the sign-in as a command', '/ilias.php?cmd=showLoginPage', undefined, 'sign-in'],
  ["the firm's own sign-in", 'https://login.microsoftonline.com/common?x=1', undefined, 'sign-in'],
  ['a site that only sounds like it', 'https://x.login.microsoftonline.com/', undefined, 'elsewhere'],
  [
    'the sign-in form at any address',
    '/ilias.php',
    button('<input type="submit"\n name = \'cmd[doStandardAuthentication]\' value="Anmelden">'),
    'sign-in',
  ],
  ['a page that writes about the form', '/ilias.php', '<p>name="cmd[doStandardAuthentication]"</p>', 'page'],
  ['another form', '/ilias.php', button('<input data-name="cmd[doStandardAuthentication]">'), 'page'],
])('knows %s', (_what, address, text, kind) => {
  const responseUrl = new URL(address, origin).href;
  expect(classifyAnswer({ requestUrl: `${origin}/`, responseUrl, status: 200, text }, origin)).toMatchObject({ kind });
});

test('judges a redirect that was not followed by where it leads', () => {
  const answer = { requestUrl: `${origin}/goto.php`, responseUrl: `${origin}/goto.php`, status: 302 };
  const kindOf = (location: string): string => classifyAnswer({ ...answer, location }, origin).kind;
  expect(['login.php', '/ilias.php', 'https://tovilo.test/'].map(kindOf)).toEqual(['sign-in', 'page', 'elsewhere']);
});
