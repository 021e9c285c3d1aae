import { expect, test } from 'vitest';
import { parseZuzChatList } from './ecampus/chat/answers';
import { parsePrintMail } from './ecampus/mail/mailPages';
import { readPage } from './ecampus/page';
import { textOf } from './ecampus/pageText';
import { namesPlan } from './ecampus/plan/planWords';
import { mailReply } from './services/outlook/cleanBody';
import { messageOf } from './services/outlook/graphRecords';

const length = 200_000;
const texts = {
  blanks: ' ',
  accents: '\u0301',
  'one endless word': 'ب',
  'direction signs': 'a\u202eb\u202c',
  'Latin and Arabic letters': 'aب',
};

const readers: Readonly<Record<string, (text: string) => unknown>> = {
  'a mail': async (text) =>
    parsePrintMail(
      await readPage(`<table><td headers="header-subject">${text}</td><td headers="header-message">${text}</td>`),
      { id: '1', folderId: '7' },
      '2026-12-31',
    ),
  'an Outlook mail': (subject) => [
    messageOf({ id: 'a', parentFolderId: 'b', subject }),
    mailReply(Buffer.from(`h<p>${subject}`)),
    mailReply(Buffer.from(`t${subject}`)),
  ],
  'the title of a chat': (title) => parseZuzChatList({ chats: [{ id: '1', title }] }),
  'the title of a course': async (given) => {
    const title = textOf((await readPage(`<h1>${given}</h1>`)).first('h1'));
    return { title, isPlan: namesPlan(title) };
  },
};

test.each(
  Object.keys(readers).flatMap((what) => Object.entries(texts).map(([kind, piece]) => [what, kind, piece] as const)),
)('%s full of %s holds up nobody who waits for the app', async (what, _kind, piece) => {
  const text = `Hallo${piece.repeat(length / piece.length)}du`;
  const before = process.cpuUsage();
  const read = await readers[what]?.(text);
  // The processor's time, whatever else the computer does: each takes milliseconds, and half a minute where every sign
  // is looked at anew.
  expect(process.cpuUsage(before).user).toBeLessThan(5_000_000);
  expect(JSON.stringify(read)).toContain('Hall');
});
