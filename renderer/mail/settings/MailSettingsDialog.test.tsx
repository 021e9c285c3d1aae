/*
 * Leads the dialog through one long visit: edits that cancel out, a signature that is too long, a
 * save that is refused, the question on Escape and a save that succeeds. Each step builds on the
 * state the last one left, so their order matters. Loading and saving are stubbed.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../../bridge';
import type { MailSettings } from '../../../bridge/mail';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { MailSettingsDialog } from './MailSettingsDialog';

// In a smaller window, a message may lie over the buttons.
beforeEach(() => page.viewport(1280, 800));

/**
 * What the edits are measured against: a line length of 60 and the signature "Amira".
 */
const settings: MailSettings = {
  incomingType: 'local',
  incomingOptions: [
    { type: 'local', label: '' },
    { type: 'both', label: '' },
  ],
  linebreak: 60,
  linebreakOptions: [60, 72],
  signature: 'Amira',
};

function open(
  saveMailSettings: Api['saveMailSettings'],
  found: IpcResult<MailSettings> = { ok: true, data: settings },
) {
  const [onSaved, onClose] = [vi.fn(), vi.fn()];
  renderInWindow(
    <UnsavedWorkContext value={new UnsavedWorkRegistry()}>
      <MailSettingsDialog onSaved={onSaved} onClose={onClose} />
    </UnsavedWorkContext>,
    { api: { getMailSettings: () => Promise.resolve(found), saveMailSettings } },
  );
  return { onSaved, onClose };
}
/**
 * Looks the button up anew on each call, so the checks see its present state.
 */
const save = () => screen.getByRole('button', { name: 'Speichern' });

test('only what has changed is saved; what was not kept stays in the dialog', async () => {
  const notKept = { ok: false, code: 'ecampus-unavailable', error: '', reason: 'not-kept' } as const;
  const saveMailSettings = vi.fn<Api['saveMailSettings']>(() => Promise.resolve(notKept));
  const { onSaved, onClose } = open(saveMailSettings);
  const signature = await screen.findByRole('textbox', { name: 'Signatur' });
  await userEvent.fill(signature, 'Neu');
  // Back at the stored value: the field has been touched, but nothing is left to save.
  await userEvent.fill(signature, 'Amira');
  expect(save()).toBeDisabled();
  // 3999 letters and one line break make 4000 characters in the field, but the break counts twice:
  // 4001, one too many.
  await userEvent.fill(signature, `${'a'.repeat(3999)}\n`);
  expect(save()).toBeDisabled();
  expect(screen.getByText('4001/4000')).toBeVisible();
  await userEvent.fill(signature, 'Neu');
  await userEvent.click(screen.getByRole('combobox', { name: 'Zeilenlänge' }));
  await userEvent.click(screen.getByRole('option', { name: '72 Zeichen pro Zeile' }));
  await userEvent.click(save());
  // The incoming type was never touched and must not be sent.
  await waitFor(() => expect(saveMailSettings).toHaveBeenCalledWith({ linebreak: 72, signature: 'Neu' }));
  // The reason shows in the dialog and in the toast, so more than one match is fine.
  expect((await screen.findAllByText(/nicht alle Änderungen übernommen/)).length).toBeGreaterThan(0);
  expect(onClose).not.toHaveBeenCalled();

  await userEvent.keyboard('{Escape}');
  const question = await screen.findByRole('dialog', { name: 'Änderungen verwerfen?' });
  // Both edits have outlived the refused save.
  expect(question).toHaveTextContent('Deine 2 ungespeicherten Änderungen');
  await userEvent.click(within(question).getByRole('button', { name: 'Abbrechen' }));
  // This answer still has a line length of 60 although 72 was sent, so the check on onSaved tells
  // the platform's answer from the edits.
  saveMailSettings.mockResolvedValue({ ok: true, data: { ...settings, signature: 'Neu' } });
  await userEvent.click(save());
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(onSaved).toHaveBeenCalledWith({ ...settings, signature: 'Neu' });
  expect(await screen.findByText('Mail-Einstellungen gespeichert')).toBeVisible();
  // The stubbed onClose leaves the dialog standing, so the old message must really have been
  // cleared, not just gone with the dialog.
  expect(screen.queryByText(/nicht alle Änderungen übernommen/)).toBeNull();
});
