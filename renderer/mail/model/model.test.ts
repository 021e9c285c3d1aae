/*
 * Checks the mail model with fixed moments in place of the clock: grouping by day, short and long
 * dates, quotes and links in a body, and whom and how an answer addresses. The helpers build mails
 * from local times and reduce groups to a label and ids, so that an expectation reads like the
 * list itself.
 */
import { beforeAll, expect, test } from 'vitest';
import { startTexts, translate as t } from '../../kit/texts/texts';
import { detailOf, mailOf } from '../testing/mails';
import { blocksOf, withLinks } from './body';
import { groupMessages } from './groups';
import { longDate, shortDate } from './mailDates';
import { answeredBy, replyMessage, replySubject } from './reply';

// The expected labels are German words, so the texts have to be started before a test translates.
beforeAll(startTexts);

const at = (text: string) => new Date(text);
/**
 * The moment doubles as the mail's id. It has no offset and is read as local time, so the days
 * come out the same in different time zones.
 */
const mailAt = (moment: string) => mailOf(moment, { date: at(moment).toISOString() });
const grouped = (now: string, ...moments: readonly string[]) =>
  groupMessages(moments.map(mailAt), at(now), t).map(({ label, messages }) => [label, ...messages.map(({ id }) => id)]);

test('mails stand under their days; a Tuesday knows no other days of its week', () => {
  const [monday, tuesday, wednesday] = ['2026-03-02T09:00', '2026-03-03T23:00', '2026-03-04T08:00'];
  // 5 March lies after now and still goes to the last group, where it stays ahead of 1 March
  // because the given order is kept.
  expect(grouped('2026-03-04T10:00', '2026-03-05T07:00', wednesday, tuesday, monday, '2026-03-01T12:00')).toEqual([
    ['Heute', wednesday],
    ['Gestern', tuesday],
    ['Diese Woche', monday],
    ['Älter', '2026-03-05T07:00', '2026-03-01T12:00'],
  ]);
  // On a Tuesday, Monday is yesterday, so the week's group stays empty and is left out.
  expect(grouped('2026-03-03T10:00', monday)).toEqual([['Gestern', monday]]);
});

test('the list has short dates, and the platform’s own where it could not be read', () => {
  const now = at('2026-03-04T10:00');
  const dates = ['2026-03-04T08:05', '2026-03-03T23:00', '2026-01-09T12:00', '2025-12-24T12:00'].map(mailAt);
  expect(dates.map((mail) => shortDate(mail, now, t))).toEqual(['08:05', 'Gestern', '09.01.', '24.12.2025']);
  const odd = mailOf('1', { date: 'odd', dateLabel: 'Kürzlich' });
  expect([shortDate(odd, now, t), longDate(odd)]).toEqual(['Kürzlich', 'Kürzlich']);
});

test('quoted lines stand apart, and an address ends before the sign behind it', () => {
  // One sign and one space are taken off a quoted line: the deeper quote keeps its second sign and
  // stays in the same block.
  expect(blocksOf('Ja.\n> Geht das?\n>> Was?\nGruß')).toEqual([
    { quote: false, text: 'Ja.' },
    { quote: true, text: 'Geht das?\n> Was?' },
    { quote: false, text: 'Gruß' },
  ]);
  const links = (text: string) => withLinks(text).flatMap((part) => (part.isLink ? [part.text] : []));
  expect(links('Siehe https://a.example/x?y=1. Oder (https://b.example/z), nicht http://c.example')).toEqual([
    'https://a.example/x?y=1',
    'https://b.example/z',
  ]);
});

test('an answer goes to whoever wrote the mail, and of one’s own to whoever got it', () => {
  const row = mailOf('1', { sender: 'Dirk Neumann', senderLogin: 'dneumann' });
  // Row and detail name different people, so the result shows which of the two was used.
  const detail = { ...detailOf(row), sender: 'azeidler', senderLogin: 'azeidler' };
  const answered = (...asked: Parameters<typeof answeredBy>) => answeredBy(...asked)?.senderLogin;
  expect([answered('inbox', row, detail), answered('sent', row, detail)]).toEqual(['azeidler', 'dneumann']);
  const { id, folderId, subject, dateLabel, isRead } = row;
  // This row has no senderLogin, as with several recipients, so there is no one to answer.
  const toMany = { id, folderId, subject, dateLabel, isRead, sender: 'Dirk Neumann, Merve Çelik' };
  expect([answeredBy('sent', toMany, detail), answeredBy('drafts', row, detail)]).toEqual([undefined, undefined]);
});

test('an answer quotes the mail under the signature', () => {
  const mail = { ...detailOf(mailOf('1')), dateLabel: 'Heute', body: 'Eins\n\nZwei' };
  expect(replyMessage(mail, 'Amira', t)).toBe('\n\nAmira\n\nAbsender 1 schrieb am Heute:\n> Eins\n> \n> Zwei');
  expect(replyMessage(mail, '', t).startsWith('\n\nAbsender 1')).toBe(true);
  const words = Array.from({ length: 30_000 }, (_, at) => String(at));
  const long = replyMessage({ ...mail, body: words.join('\n') }, '', t).split('\n');
  // The first 10,000 lines stay and the other 20,000 become 200, which makes 10,203 with the two
  // empty lines and the header that slice(3) drops below.
  expect(long.length).toBeLessThan(11_000);
  expect(long.slice(3).join(' ').replaceAll('> ', '')).toBe(words.join(' '));
  // Without a space behind the colon the prefix is added again, and 4 + 198 characters are cut to
  // 200.
  expect([replySubject('re: Plan'), replySubject('Re:Plan'), replySubject('x'.repeat(198)).length]).toEqual([
    're: Plan',
    'RE: Re:Plan',
    200,
  ]);
});
