/*
 * Runs the mailbox view with its Outlook tab in a real browser against a fake embedded site. One
 * test follows the switching between the two tabs and checks when the site is opened and placed;
 * the other goes through failures and the ways out of them. The fake records the calls and can
 * change the site's state in the middle of a test.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../../bridge';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { TopBarSlotsContext } from '../../kit/page/topBarSlots';
import { fakeSite, unreachable } from '../../sites/testing/fakeSites';
import { MailboxView } from '../MailboxView';
import { detailOf, listingOf, mailOf } from '../testing/mails';

// A fixed window size keeps the height measured below independent of the runner.
beforeEach(() => page.viewport(1200, 700));

const mailbox: Partial<Api> = {
  getInbox: () => Promise.resolve({ ok: true, data: listingOf([mailOf('1')]) }),
  getMailDetail: () => Promise.resolve({ ok: true, data: detailOf(mailOf('1')) }),
};
/**
 * Kept as one object, so that passing it again is the same request and not a new one.
 */
const wish = { id: 1, mailId: '1' };
/**
 * The outer height gives the site room to fill; outlook is the number of the request to open the
 * Outlook tab.
 */
const mail = (outlook: number, open: typeof wish | null = null) => (
  <div style={{ height: 600 }}>
    <TopBarSlotsContext value={{ location: null, actions: null }}>
      <MailboxView active composeRequest={null} openRequest={open} refreshRequest={0} openOutlookRequest={outlook} />
    </TopBarSlotsContext>
  </div>
);
const tab = (name: string) => screen.getByRole('tab', { name });
const panel = () => screen.getByRole('tabpanel');
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));

test('Outlook opens once its tab is chosen, and a mail of the platform leads back to its own', async () => {
  const site = fakeSite('outlook', 'login.outlook.test');
  const { show } = renderInWindow(mail(0), { api: { ...mailbox, ...site.api } });
  await screen.findByText('Betreff 1');
  // The site must not load merely because the mailbox is on screen.
  expect(site.opened).not.toHaveBeenCalled();
  tab('zUdirav').focus();
  // The arrow key moves the focus and selects the tab at once.
  await userEvent.keyboard('{ArrowRight}');
  expect(tab('Outlook')).toHaveFocus();
  expect(await screen.findByText(/^Microsoft-Anmeldung.* · login\.outlook\.test$/)).toBeVisible();
  // A height above 300 of the 600 pixels shows that the site really got the room and was not
  // placed as a thin strip.
  expect(site.placed.mock.lastCall?.[0]?.height).toBeGreaterThan(300);

  show(mail(0, wish));
  await waitFor(() => expect(tab('zUdirav')).toHaveAttribute('aria-selected', 'true'));
  // Null takes the site's view off the window, where it would otherwise cover the mail.
  expect(site.placed).toHaveBeenLastCalledWith(null);
  expect(await screen.findByRole('heading', { name: 'Betreff 1' })).toBeVisible();
  // Only the Outlook number rises, from 0 to 1, while the old wish stays; the tab must follow the
  // number.
  show(mail(1, wish));
  await waitFor(() => expect(tab('Outlook')).toHaveAttribute('aria-selected', 'true'));
  // Coming back to the tab shows the site that is already open and does not open it again.
  expect(site.opened).toHaveBeenCalledTimes(1);
});

test('what keeps Outlook from the window is said, with a way on', async () => {
  const site = fakeSite('outlook', 'outlook.test');
  // Only the first opening fails, so the retry below can succeed.
  site.opened.mockResolvedValueOnce(unreachable);
  renderInWindow(mail(1), { api: { ...mailbox, ...site.api } });
  await waitFor(() => expect(panel()).toHaveTextContent(/nicht geladen werden\..*Systembrowser/));
  // The state changes before the command answers, so the view finds the site open when it reads
  // the state again.
  site.commanded.mockImplementationOnce(() => {
    site.become({ open: true, host: 'outlook.test' });
    return Promise.resolve({ ok: true, data: null });
  });
  await press('Outlook Web erneut öffnen');
  expect(site.commanded).toHaveBeenLastCalledWith('reload');
  expect(await screen.findByText(/^Offizielle Outlook-Webseite.* · outlook\.test$/)).toBeVisible();

  // A specific issue has to win over the general failure that is set with it.
  site.become({ failed: true, issue: 'unsupported' });
  expect(within(panel()).getAllByText(/kann hier nicht eingebettet werden/)[0]).toBeVisible();
  expect(site.placed).toHaveBeenLastCalledWith(null);

  site.commanded.mockResolvedValueOnce(unreachable);
  await press('Web-Sitzung löschen');
  const question = screen.getByRole('dialog', { name: 'Web-Sitzung löschen' });
  // Still just the reload from before: the first press only asks, and the command waits for the
  // confirmation.
  expect(site.commanded).toHaveBeenCalledTimes(1);
  await userEvent.click(within(question).getByRole('button', { name: 'Web-Sitzung löschen' }));
  expect(await screen.findByRole('alert')).toHaveTextContent('Das Löschen der Web-Sitzung wurde nicht abgeschlossen.');
  expect(site.commanded).toHaveBeenLastCalledWith('clear-session');
});
