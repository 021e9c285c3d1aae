import { act, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { MailboxView } from './MailboxView';
import { detailOf, listingOf, mailOf } from './testing/mails';

beforeEach(() => page.viewport(1280, 800));
afterEach(() => vi.useRealTimers());

const ok = <Data,>(data: Data): IpcResult<Data> => ({ ok: true, data });

test('after midnight, the mails of the day before no longer stand under today', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 23, 59, 58) });
  const mail = mailOf('11', { date: new Date(2026, 2, 4, 14, 5).toISOString() });
  renderInWindow(
    <MailboxView active composeRequest={null} openRequest={null} refreshRequest={0} openOutlookRequest={0} />,
    {
      api: {
        getInbox: () => Promise.resolve(ok(listingOf([mail]))),
        getMailFavorites: () => Promise.resolve(ok([])),
      },
    },
  );
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.getByRole('heading', { name: 'Heute' })).toBeVisible();
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.getByRole('heading', { name: 'Gestern' })).toBeVisible();
});

test('what leads out of an empty list leads on to the mails', async () => {
  renderInWindow(
    <MailboxView active composeRequest={null} openRequest={null} refreshRequest={0} openOutlookRequest={0} />,
    {
      api: {
        getInbox: () => Promise.resolve(ok(listingOf([mailOf('11')]))),
        getMailFavorites: () => Promise.resolve(ok([])),
      },
    },
  );
  const leave = async (name: string) => {
    screen.getByText(name).focus();
    await userEvent.keyboard('{Enter}');
    expect(screen.getByText('Betreff 11')).toBeVisible();
    expect(screen.getByRole('heading', { name: /^Nachrichten/ })).toHaveFocus();
  };
  await userEvent.click(await screen.findByRole('button', { name: /^Favoriten/ }));
  await leave('Alle Nachrichten anzeigen');
  await userEvent.type(screen.getByRole('searchbox'), 'nirgends');
  await screen.findByText(/nirgends/);
  await leave('Suche leeren');
});

test('a change that ends leads on to the list, but not away from what somebody types', async () => {
  let changed: () => void = () => undefined;
  const mails = [mailOf('11'), mailOf('12')];
  const markMailsUnread: Api['markMailsUnread'] = () =>
    new Promise((answer) => {
      changed = () => answer(ok(listingOf(mails).messages));
    });
  renderInWindow(
    <MailboxView active composeRequest={null} openRequest={null} refreshRequest={0} openOutlookRequest={0} />,
    {
      api: {
        getInbox: () => Promise.resolve(ok(listingOf(mails))),
        getMailDetail: (id) => Promise.resolve(ok(detailOf(mailOf(id)))),
        getMailFavorites: () => Promise.resolve(ok([])),
        markTargetSeen: () => Promise.resolve(ok(null)),
        markMailsUnread,
      },
    },
  );
  const change = async () => {
    await userEvent.click(await screen.findByRole('button', { name: 'Als ungelesen markieren' }));
    await screen.findByText('Mail-Aktion wird ausgeführt …');
  };
  const end = async () => {
    act(() => changed());
    await waitFor(() => expect(screen.queryByText('Mail-Aktion wird ausgeführt …')).toBeNull());
  };
  await userEvent.click(await screen.findByText('Betreff 11'));
  await change();
  await end();
  expect(screen.getByRole('heading', { name: /^Nachrichten/ })).toHaveFocus();

  await change();
  const search = screen.getByRole('searchbox');
  await userEvent.type(search, 'Betr');
  await end();
  expect(search).toHaveFocus();
});
