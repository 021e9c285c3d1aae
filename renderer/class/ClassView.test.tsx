/*
 * Runs the class page inside the whole workspace in a real browser, with the main process played
 * by the `api` overrides. The tests follow a trainee through marked changes, the member search,
 * the narrow layout and a page that fails or lacks its members. They share one small class of two
 * members and two announcements, and most reach the page by the sidebar. Sizes, focus and
 * visibility are the browser's own, so the viewport is set before each test.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import type { ClassMember, ClassNotices } from '../../bridge/class';
import type { AttentionEntry, WorkspaceSnapshots } from '../../bridge/workspace';
import { openWorkspace } from '../frame/testing/openWorkspace';
import { noticePartFingerprint } from './noticeParts';

/**
 * The member with id '1' is the trainee. A name equal to the login counts as not public.
 */
const member = (id: string, login: string, name: string): ClassMember => ({
  id,
  login,
  name,
  hasPublicName: name !== login,
  groups: ['FISI 25-A'],
  isSelf: id === '1',
});
/**
 * Amira comes first, so her details are shown until someone else is searched for or chosen.
 */
const members = [member('1', 'azeidler', 'Amira Zeidler'), member('2', 'mcelik', 'Merve Çelik')];
const changedNotice = '<div>Prüfung in Raum 2.14 – bitte früh da sein</div>';
const notices: ClassNotices = {
  group: { refId: '70', title: 'FISI 25-A' },
  representatives: [{ name: 'Merve Çelik', isSelf: false, ...(members[1] && { member: members[1] }) }],
  announcements: ['<div>Montag frei</div>', changedNotice],
  members,
  buildings: {},
};
const ok = <Data,>(data: Data): IpcResult<Data> => ({ ok: true, data });
/**
 * More than one main element may be in the document, with the others hidden, so the first visible
 * one is searched. It is looked up on every call, as another view may have come to the front
 * since.
 */
const main = () => within(screen.getAllByRole('main').find((one) => one.checkVisibility()) ?? document.body);
// One test narrows the window to 900; this puts the width back for the next.
beforeEach(() => page.viewport(1280, 800));

/** Today has a part of the same name, so the sidebar's row is found by its place. */
async function chooseClass() {
  // The sidebar is clicked only once a page stands, as the optional call would pass silently over
  // a row that is not there yet.
  await screen.findByRole('main');
  act(() => document.querySelector<HTMLElement>('[data-nav="class"]')?.click());
}

/** The window in which the class's notices changed, and the way to tell it that they were read. */
async function withChangedNotices() {
  // The target has to be `class:` and the refId of the notices, here 70, for the page to take the
  // entry as its own.
  const attention: AttentionEntry[] = [{ id: 'n', kind: 'notices', target: 'class:70', firstSeen: 1 }];
  let tell: ((snapshots: WorkspaceSnapshots) => void) | undefined;
  let shown: WorkspaceSnapshots | undefined;
  // Plays the main process: once the target is reported as seen, new snapshots arrive without any
  // attention entry.
  const markTargetSeen = vi.fn<Api['markTargetSeen']>(() => {
    if (shown?.account) tell?.({ ...shown, account: { ...shown.account, attention: [] } });
    return Promise.resolve(ok(null));
  });
  // Only the second announcement's fingerprint is listed, so "Montag frei" stays unmarked.
  const classPage = {
    refId: '70',
    buildings: {},
    noticesChangedAt: Date.now(),
    noticesChangedParts: [await noticePartFingerprint(changedNotice)],
    readAt: 1,
  };
  await openWorkspace({
    account: { attention, classPage },
    api: {
      getClassNotices: () => Promise.resolve(ok(notices)),
      markTargetSeen,
      onSnapshotsChanged: (listener) => {
        // Deferred by a timer, so the new snapshots arrive after the call that caused them has
        // returned, as a message from another process would.
        tell = (snapshots) => void setTimeout(() => act(() => listener(snapshots)));
        return () => undefined;
      },
    },
  });
  // Keeps the snapshots the window began with; the mock above changes nothing but their attention
  // list.
  const answer = await window.api.getSnapshots();
  if (answer.ok) shown = answer.data;
  return { markTargetSeen };
}

test('what changed is marked while one reads it, and plain the next time', async () => {
  const { markTargetSeen } = await withChangedNotices();
  await chooseClass();
  expect(await main().findByRole('tab', { name: 'Informationen' })).toHaveAttribute('aria-selected', 'true');
  // Two chips: one at the section's title, one at the announcement that changed. They are still
  // there although the notices were reported as read.
  await waitFor(() => expect(main().getAllByText('Geändert')).toHaveLength(2));
  expect(main().getByText(/Änderung hervorgehoben/)).toBeVisible();
  expect(markTargetSeen).toHaveBeenCalledWith('class:70');

  // Leaving the page ends the mark. On the return no attention entry is left to set it again, so
  // the plain line with the time appears.
  await userEvent.click(screen.getByRole('button', { name: 'Heute' }));
  await chooseClass();
  expect(await main().findByText(/^Zuletzt geändert/)).toBeVisible();
  expect(main().queryByText('Geändert')).toBeNull();
});

test('the fingerprint of a notice is the one that the main process remembers', async () => {
  // A fixed value, because both sides have to compute the same one. If only the renderer's way
  // changed, stored fingerprints would match no part and nothing would be marked.
  expect(await noticePartFingerprint(changedNotice)).toBe('92e3e04730569252');
});

test('someone is found by login or without the accent, and the way leads back to Today', async () => {
  await openWorkspace({ api: { getClassNotices: () => Promise.resolve(ok(notices)) } });
  await chooseClass();
  const search = await main().findByRole('searchbox');
  // Nobody is clicked: the search leaves Merve as the only match, and the details follow the first
  // match.
  await userEvent.fill(search, 'celik');
  const details = main().getByRole('complementary', { name: 'Mitgliederdetails' });
  expect(within(details).getByRole('heading')).toHaveTextContent('Merve Çelik');
  expect(within(details).getByRole('button')).toHaveTextContent('Nachricht');
  await userEvent.fill(search, 'niemand');
  expect(main().getByText('Keine Mitglieder gefunden')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(search).toHaveValue('');
  // The avatar's letter is hidden from the accessible name, so the button's name begins with
  // "Merve"; the class title follows, hence the open end of the pattern.
  await userEvent.click(main().getByRole('button', { name: /^Merve/ }));
  expect(main().getByRole('button', { name: /^Merve/ })).toHaveAttribute('aria-pressed', 'true');

  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  expect(main().getByRole('heading', { level: 1 })).toHaveTextContent(/^Guten /);
  await chooseClass();
  // Coming back by the sidebar is a new request to lead here, which puts the focus on the heading.
  expect(main().getByRole('heading', { level: 1 })).toHaveFocus();
});

test('in a narrow window the details lie over the list and give the focus back', async () => {
  await page.viewport(900, 700);
  await openWorkspace({ api: { getClassNotices: () => Promise.resolve(ok(notices)) } });
  await chooseClass();
  const merve = await main().findByRole('button', { name: /^Merve/ });
  // At this width the details are not drawn at all until a member is chosen.
  expect(screen.queryByRole('dialog')).toBeNull();
  await userEvent.click(merve);
  // The focus goes into the details on opening, and after Escape back to the button of the same
  // member.
  expect(within(screen.getByRole('dialog')).getByRole('button', { name: 'Schließen' })).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  expect(merve).toHaveFocus();
});

test('a page that cannot be read says why, and still leads to the documents', async () => {
  // The first read fails and every later one succeeds, also after the list has run out.
  const answers: IpcResult<ClassNotices>[] = [{ ok: false, code: 'offline', error: '' }, ok(notices)];
  await openWorkspace({ api: { getClassNotices: () => Promise.resolve(answers.shift() ?? ok(notices)) } });
  await chooseClass();
  await userEvent.click(await main().findByRole('tab', { name: 'Informationen' }));
  expect(main().getByRole('alert')).toHaveTextContent('Die Kursseite konnte nicht gelesen werden.');
  // The way to the documents needs only the class's refId, which the page can also get from
  // elsewhere than the failed answer.
  expect(main().getByRole('button', { name: /^Kursmaterial öffnen/ })).toBeEnabled();
  await userEvent.click(main().getByRole('button', { name: 'Erneut versuchen' }));
  expect(await main().findByText('Montag frei')).toBeVisible();
  await waitFor(() => expect(main().getByRole('heading', { level: 1 })).toHaveFocus());
});

test('a class whose members could not be read does not seem to have none', async () => {
  // The members are empty because they were not read, so the heading must not count them as zero.
  const unread: ClassNotices = { ...notices, members: [], membersUnread: true };
  await openWorkspace({ api: { getClassNotices: () => Promise.resolve(ok(unread)) } });
  await userEvent.click(await main().findByRole('button', { name: 'Klassenseite' }));
  expect(await main().findByText('Es sind keine Mitglieder verfügbar.')).toBeVisible();
  expect(main().queryByText(/0 Mitglieder/)).toBeNull();
});
