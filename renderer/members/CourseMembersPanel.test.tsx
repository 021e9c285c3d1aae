/*
 * Renders the members panel in a browser and uses it as a person would, finding elements by their
 * German texts. One test covers the list, its search and writing to a person; the other covers the
 * role mail, whose answers it releases by hand.
 */
import { screen, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { IpcResult } from '../../bridge';
import type { CourseMailRoles, RosterMember } from '../../bridge/members';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { CourseMembersPanel } from './CourseMembersPanel';

/**
 * The login serves as key too, and a missing name is what marks the member as restricted.
 */
const member = (username: string, displayName: string | null, canMail = true): RosterMember => ({
  key: username,
  displayName,
  username,
  privacyRestricted: displayName === null,
  canMail,
});
/**
 * An incomplete roster makes the panel show its count as a lower bound, here "mind. 3", and a note
 * below the head.
 */
const roster = {
  members: [member('mcelik', 'Merve Çelik'), member('ahartwig', null), member('ben öz', 'Ben Öz', false)],
  complete: false,
  roleMail: true,
};

test('members are found without their accents and written to where mail arrives', async () => {
  const onWriteTo = vi.fn();
  renderInWindow(<CourseMembersPanel roster={roster} failure={null} onRetry={vi.fn()} onWriteTo={onWriteTo} />);
  expect(screen.getByText('mind. 3')).toBeVisible();
  expect(screen.getByText(/auf mehreren Seiten/)).toBeVisible();
  // Ben Öz takes no mail: the row stays, but without a button.
  expect(screen.queryByRole('button', { name: 'Nachricht an Ben Öz' })).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Nachricht an @ahartwig' }));
  expect(onWriteTo).toHaveBeenCalledWith({ name: 'ahartwig', login: 'ahartwig' });

  // Both words must occur, in any order, without regard to case or accents; only "Merve Çelik"
  // holds "celik" and "mer".
  await userEvent.fill(screen.getByRole('searchbox'), 'CELIK mer');
  expect(screen.getByText('1 Mitglied gefunden')).toBeInTheDocument();
  expect(screen.queryByText('Ben Öz')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Suche leeren' }));
  expect(screen.getByRole('searchbox')).toHaveFocus();
  expect(screen.getByText('Ben Öz')).toBeVisible();
});

const role = (handle: string, label: string) => ({ kind: 'role', handle, label }) as const;

test('a mail goes to the roles that are chosen; an answer that comes too late is none', async () => {
  // Holds the resolver of each request in order of asking, so the test decides when an answer
  // arrives.
  const answers: ((answer: IpcResult<CourseMailRoles>) => void)[] = [];
  const onCompose = vi.fn();
  const mailRoles = { refId: '7', course: 'Netze', onCompose };
  renderInWindow(<CourseMembersPanel roster={roster} failure={null} onRetry={vi.fn()} mailRoles={mailRoles} />, {
    api: { getCourseMailRoles: () => new Promise((resolve) => answers.push(resolve)) },
  });
  const open = () => userEvent.click(screen.getByRole('button', { name: 'Mail an Mitglieder' }));
  await open();
  // Closing makes the first request stale, and opening again sends a second one.
  await userEvent.keyboard('{Escape}');
  await open();
  answers[0]?.({ ok: true, data: { roles: [role('old', 'Alt')], withheld: 0 } });
  answers[1]?.({ ok: true, data: { roles: [role('a', 'Alle Mitglieder'), role('b', 'Alle Tutoren')], withheld: 1 } });

  const dialog = within(screen.getByRole('dialog', { name: 'Mail an Mitglieder' }));
  const tutors = await dialog.findByRole('checkbox', { name: 'Alle Tutoren' });
  expect(dialog.queryByRole('checkbox', { name: 'Alt' })).toBeNull();
  expect(dialog.getByText(/^Eine weitere Rolle/)).toBeVisible();
  // Looked up anew at each use, because ticking a role changes the button's state.
  const write = () => dialog.getByRole('button', { name: 'Nachricht schreiben' });
  expect(write()).toBeDisabled();
  await userEvent.click(tutors);
  await userEvent.click(write());
  // The role's own fields arrive together with the course's title and id, which the roster does
  // not supply.
  expect(onCompose).toHaveBeenCalledWith([{ ...role('b', 'Alle Tutoren'), course: 'Netze', refId: '7' }]);
  expect(screen.queryByRole('dialog')).toBeNull();
});
