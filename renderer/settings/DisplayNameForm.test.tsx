/*
 * Runs the name form inside a real ProfileProvider with a faked bridge, through one refused and
 * one accepted save.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { DisplayNames, SetDisplayNameAnswer } from '../../bridge/profile';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { ProfileProvider } from '../workspace/ProfileProvider';
import { DisplayNameForm } from './DisplayNameForm';

/**
 * No display name is set, so the field starts empty and the hint offers the eCampus name instead.
 */
const names: DisplayNames = { avatarId: '1', eCampusName: 'Amira Z.', displayName: null, name: 'Amira Z.' };

test('a name is saved, or refused with the reason and kept in the field', async () => {
  // Each save takes the next answer from the front: first the refusal, then the success. A third
  // save would be refused with 'characters'.
  const answers: SetDisplayNameAnswer[] = [
    { saved: false, problem: 'taken' },
    { saved: true, names: { ...names, displayName: 'Ami', name: 'Ami' } },
  ];
  renderInWindow(
    <ProfileProvider>
      <DisplayNameForm />
    </ProfileProvider>,
    {
      api: {
        getDisplayName: () => Promise.resolve({ ok: true, data: names }),
        setDisplayName: () =>
          Promise.resolve({ ok: true, data: answers.shift() ?? { saved: false, problem: 'characters' } }),
      },
    },
  );
  const field = screen.getByRole('textbox', { name: 'Anzeigename' });
  // The field is disabled until the names have arrived, so the test waits for the hint that needs
  // them.
  await screen.findByText(/Leer lassen für „Amira Z\.“/);
  const save = screen.getByRole('button', { name: 'Speichern' });
  // Two spaces normalise to an empty string, which equals the unset name and so is no change.
  await userEvent.fill(field, '  ');
  expect(save).toBeDisabled();
  await userEvent.fill(field, 'Merve');
  await userEvent.keyboard('{Enter}');
  expect(await screen.findByText('So heißt schon jemand aus deiner Klasse.')).toBeVisible();
  expect(field).toHaveValue('Merve');
  // The field is disabled during the save and would lose the focus without useKeptFocus.
  expect(field).toHaveFocus();
  await userEvent.fill(field, 'Ami');
  await userEvent.click(save);
  expect(await screen.findByText(/Deine Klasse sieht dich als „Ami“/)).toBeVisible();
  expect(save).toBeDisabled();
});
