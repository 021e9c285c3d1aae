import { expect, test } from 'vitest';
import { readPage } from '../page';
import { parseMembersRoute } from './membersRoute';

const good = 'ilias.php?ref_id=7&cmd=view&cmdClass=ilusersgallerygui&cmdNode=xy:2a&baseClass=ilrepositorygui';

test.each([
  ['as the platform writes it', good, true],
  ['of another object', good.replace('=7', '=8'), false],
  ['with another command', good.replace('view', 'edit'), false],
  ['with two commands', `${good}&cmd=view`, false],
  ['to another page', good.replace('ilusersgallerygui', 'ilinfoscreengui'), false],
  ['to another site', `https://login.test/${good}`, false],
  ['with a user name', `https://me@zudirav.test/${good}`, false],
])('takes a members tab %s: %s', async (_how, href, taken) => {
  const page = await readPage(
    `<ul id="ilTab"><li id="tab_members"><a href="${href.replaceAll('&', '&amp;')}#x">Mitglieder</a>`,
  );
  expect(parseMembersRoute(page, 'https://zudirav.test', '7')).toBe(taken ? `https://zudirav.test/${good}` : undefined);
});
