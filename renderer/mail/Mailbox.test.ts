import { expect, test, vi } from 'vitest';
import type { Api, IpcResult } from '../../bridge';
import type { MailSummary } from '../../bridge/mail';
import { fakeApi } from '../kit/testing/fakeApi';
import { Mailbox } from './Mailbox';
import { detailOf, listingOf, mailOf } from './testing/mails';

const ok = <Data>(data: Data): IpcResult<Data> => ({ ok: true, data });
const failure = { ok: false, code: 'unknown', error: '' } as const;
const settled = () => new Promise((resolve) => setTimeout(resolve));

/** A request that the test answers when it wants to. */
function held<Data>() {
  const answers: ((answer: IpcResult<Data>) => void)[] = [];
  const ask = vi.fn<(...asked: readonly unknown[]) => Promise<IpcResult<Data>>>(
    () => new Promise((answer) => answers.push(answer)),
  );
  return { ask, answer: (answer: IpcResult<Data>) => answers.shift()?.(answer) };
}

const mails = [mailOf('11', { isRead: false }), mailOf('12', { isRead: false }), mailOf('13')];
const read = (...ids: readonly string[]) =>
  mails.map((mail) => ({ ...mail, isRead: mail.isRead || ids.includes(mail.id) }));

async function openMailbox(api: Partial<Api> = {}) {
  const getInbox = vi.fn<Api['getInbox']>((folderId = '1') =>
    Promise.resolve(ok(listingOf(folderId === '1' ? mails : [], folderId))),
  );
  const getMailDetail = vi.fn((id: string) => Promise.resolve(ok(detailOf(mailOf(id)))));
  fakeApi({
    getInbox,
    getMailDetail,
    markMailsRead: (ids: readonly string[]) => Promise.resolve(ok(read(...ids))),
    ...api,
  });
  const told = { onRefreshFailed: vi.fn(), onMarkReadFailed: vi.fn(), onFavouriteFailed: vi.fn() };
  const mailbox = new Mailbox(told);
  mailbox.start();
  await settled();
  const unread = () => mailbox.state.get().listing?.messages.flatMap(({ id, isRead }) => (isRead ? [] : [id])) ?? [];
  const open = (id: string) => {
    const mail = mailbox.state.get().listing?.messages.find((one) => one.id === id);
    if (mail) mailbox.open(mail);
  };
  return { mailbox, state: () => mailbox.state.get(), open, unread, getInbox, getMailDetail, ...told };
}

test('an opened mail counts as read at once, is marked once, and is unread again when that fails', async () => {
  const marks = held<readonly MailSummary[]>();
  const { open, unread, mailbox, onMarkReadFailed } = await openMailbox({ markMailsRead: marks.ask });
  open('11');
  open('12');
  mailbox.open(mails[0] ?? mailOf('11'));
  expect([unread(), marks.ask.mock.calls]).toEqual([[], [[['11']], [['12']]]]);
  // The answer lists the other one as it was before its own marking.
  marks.answer(ok(read('11')));
  await settled();
  expect(unread()).toEqual([]);
  marks.answer(failure);
  await settled();
  expect([unread(), onMarkReadFailed.mock.calls.length]).toEqual([['12'], 1]);
});

test('a mail that is being marked as read stays so while the list is read, which may be older', async () => {
  const marks = held<readonly MailSummary[]>();
  const { open, unread, mailbox, getInbox } = await openMailbox({ markMailsRead: marks.ask });
  open('11');
  mailbox.refresh();
  await settled();
  expect([getInbox.mock.calls.length, unread()]).toEqual([2, ['12']]);
  // What the platform says behind that counts again.
  marks.answer(ok(mails));
  await settled();
  expect(unread()).toEqual(['11', '12']);
});

test('texts are asked for one at a time, next for the mail on screen', async () => {
  const texts = held<ReturnType<typeof detailOf>>();
  const { open, state } = await openMailbox({ getMailDetail: texts.ask });
  for (const id of ['11', '12', '13']) open(id);
  texts.answer(ok(detailOf(mailOf('11'))));
  await settled();
  expect(texts.ask.mock.calls.flat()).toEqual(['11', '13']);
  texts.answer(failure);
  await settled();
  open('13');
  expect(texts.ask.mock.calls.flat()).toEqual(['11', '13', '13']);
  expect(state().details.get('11')?.ok).toBe(true);
});

test('a mail is marked as unread once its text is there, since reading that marks it as read', async () => {
  const texts = held<ReturnType<typeof detailOf>>();
  const markMailsUnread = vi.fn<Api['markMailsUnread']>(() => Promise.resolve(ok(mails)));
  const { mailbox, open, unread } = await openMailbox({ getMailDetail: texts.ask, markMailsUnread });
  open('11');
  open('12');
  const marked = mailbox.markUnread('12');
  for (const id of ['11', '12']) {
    await settled();
    expect([texts.ask.mock.lastCall, markMailsUnread.mock.calls.length]).toEqual([[id], 0]);
    texts.answer(ok(detailOf(mailOf(id))));
  }
  expect([await marked, unread()]).toEqual([true, ['11', '12']]);
});

test('a change waits for the markings, and what the platform answers is what is shown', async () => {
  const marks = held<readonly MailSummary[]>();
  const moveMail = vi.fn(() => Promise.resolve(ok(listingOf(mails.slice(1)))));
  const { mailbox, open, state, getInbox } = await openMailbox({ markMailsRead: marks.ask, moveMail });
  open('11');
  const moved = mailbox.move('11', '2');
  open('12');
  await settled();
  expect([moveMail.mock.calls.length, state().busy, state().selectedId]).toEqual([0, true, '11']);
  marks.answer(ok(read('11')));
  expect(await moved).toBe(true);
  expect([state().busy, state().selectedId, state().listing?.total]).toEqual([false, null, 2]);
  expect(getInbox).toHaveBeenCalledTimes(1);
  // What comes back from another folder has to be listed here.
  moveMail.mockResolvedValue(ok(listingOf([], '2')));
  await mailbox.undoMove('11', '1');
  expect([getInbox.mock.calls.length, state().listing?.total]).toEqual([2, 3]);
});

test('the mailbox is free again after a change that failed, or whose folder was left', async () => {
  const moves = held<ReturnType<typeof listingOf>>();
  const { mailbox, state } = await openMailbox({ moveMail: moves.ask });
  const failed = mailbox.move('11', '2');
  await settled();
  moves.answer(failure);
  expect([await failed, state().busy, state().changeFailure]).toEqual([false, false, failure]);

  mailbox.chooseFolder('2');
  await settled();
  const late = mailbox.move('11', '1');
  await settled();
  mailbox.showInbox();
  moves.answer(ok(listingOf([], '2')));
  await late;
  await settled();
  expect([state().busy, state().listing?.folderId, state().listing?.total]).toEqual([false, '1', 3]);
});

test.each([
  ['unknown', 2],
  ['ecampus-unavailable', 2],
  ['offline', 1],
  ['session-expired', 1],
] as const)(
  'a change that fails (%s) is told, and the list is right again where it can be read',
  async (code, readings) => {
    const why = { ok: false, code, error: '' } as const;
    const { mailbox, open, state, getInbox, onRefreshFailed } = await openMailbox({
      moveMail: () => Promise.resolve(why),
    });
    open('13');
    // Somebody has deleted it in the browser.
    getInbox.mockResolvedValue(ok(listingOf(mails.slice(0, 2))));
    expect(await mailbox.move('13', '2')).toBe(false);
    await settled();
    expect([getInbox.mock.calls.length, state().changeFailure]).toEqual([readings, why]);
    expect([state().listing?.total, state().selectedId]).toEqual(readings === 2 ? [2, null] : [3, '13']);
    getInbox.mockResolvedValue(failure);
    await mailbox.move('12', '2');
    await settled();
    expect(onRefreshFailed).not.toHaveBeenCalled();
  },
);

test('stars that could not be read at first come with the next reading, and are asked for no more', async () => {
  const getMailFavorites = vi
    .fn<Api['getMailFavorites']>(() => Promise.resolve(ok(['12'])))
    .mockResolvedValueOnce(failure);
  const { mailbox, state } = await openMailbox({ getMailFavorites });
  expect(state().favourites.size).toBe(0);
  for (let round = 0; round < 2; round++) {
    mailbox.refresh();
    await settled();
    expect([...state().favourites]).toEqual(['12']);
  }
  expect(getMailFavorites).toHaveBeenCalledTimes(2);
});

test('a mail wanted from elsewhere opens in the inbox as soon as it is listed and nothing else runs', async () => {
  const marks = held<readonly MailSummary[]>();
  const { mailbox, state } = await openMailbox({ markMailsUnread: marks.ask });
  mailbox.chooseFolder('2');
  await settled();
  mailbox.openFromElsewhere('13');
  await settled();
  expect([state().folderId, state().selectedId]).toEqual([undefined, '13']);
  void mailbox.markUnread('13');
  await settled();
  mailbox.openFromElsewhere('12');
  expect(state().selectedId).toBe('13');
  marks.answer(ok(mails));
  await settled();
  expect(state().selectedId).toBe('12');
  mailbox.openFromElsewhere('99');
  await settled();
  expect(state().selectedId).toBe('12');
});

test('a refresh that fails keeps the list and says so; the first reading that fails has nothing to keep', async () => {
  const getInbox = vi.fn<Api['getInbox']>(() => Promise.resolve(failure));
  const { mailbox, state, onRefreshFailed } = await openMailbox({ getInbox });
  expect([state().loadFailure, onRefreshFailed.mock.calls.length]).toEqual([failure, 0]);
  getInbox.mockResolvedValueOnce(ok(listingOf(mails)));
  mailbox.refresh();
  await settled();
  mailbox.refresh();
  await settled();
  expect([state().listing?.total, onRefreshFailed.mock.calls.length]).toEqual([3, 1]);
});

test('a text that waits for a new sign-in comes with it, and its mail counts as read', async () => {
  const expired = { ok: false, code: 'session-expired', error: '' } as const;
  const getMailDetail = vi
    .fn<Api['getMailDetail']>((id) => Promise.resolve(ok(detailOf(mailOf(id)))))
    .mockResolvedValueOnce(expired);
  const markMailsRead = vi
    .fn<Api['markMailsRead']>((ids) => Promise.resolve(ok(read(...ids))))
    .mockResolvedValueOnce(expired);
  const moveMail = () => Promise.resolve(expired);
  const { mailbox, open, state, unread } = await openMailbox({ getMailDetail, markMailsRead, moveMail });
  open('11');
  await mailbox.move('11', '2');
  expect([state().details.get('11')?.ok, unread()]).toEqual([false, ['11', '12']]);
  expect(state().changeFailure).toBe(expired);
  mailbox.showInbox();
  await settled();
  expect([state().selectedId, state().details.get('11')?.ok, unread()]).toEqual(['11', true, ['12']]);
  expect(state().changeFailure).toBeNull();
});

test('a draft that was continued in the browser is read anew, and no other text', async () => {
  const { mailbox, open, state, getInbox, getMailDetail } = await openMailbox();
  open('12');
  await settled();
  open('13');
  await settled();
  const continued = mailOf('13', { date: '2026-01-05T10:00:00.000Z' });
  getInbox.mockResolvedValue(ok(listingOf([...mails.slice(0, 2), continued])));
  getMailDetail.mockResolvedValue(ok({ ...detailOf(continued), body: 'Weiter' }));
  mailbox.refresh();
  await settled();
  expect(getMailDetail.mock.calls.flat()).toEqual(['12', '13', '13']);
  expect(state().details.get('13')).toMatchObject({ data: { body: 'Weiter' } });
  mailbox.refresh();
  await settled();
  expect(getMailDetail).toHaveBeenCalledTimes(3);
});

test('a star that could not be saved is not shown, and that is said', async () => {
  const answers: IpcResult<readonly string[]>[] = [failure, ok(['11'])];
  const { mailbox, onFavouriteFailed, state } = await openMailbox({
    setMailFavorite: () => Promise.resolve(answers.shift() ?? failure),
  });
  await mailbox.toggleFavourite('11');
  expect([[...state().favourites], onFavouriteFailed.mock.calls.length]).toEqual([[], 1]);
  await mailbox.toggleFavourite('11');
  expect([[...state().favourites], onFavouriteFailed.mock.calls.length]).toEqual([['11'], 1]);
});
