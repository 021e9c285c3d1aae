/*
 * Checks in a real browser that the signature form loads, takes input and saves while the account
 * is offline.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { OutlookStore, OutlookStoreContext } from '../../workspace/outlookStore';
import { OutlookSignature } from './OutlookSignature';
import { fakeOutlook } from './testing/fakeOutlook';

test('the signature can be changed while Outlook is out of reach', async () => {
  const { api, connected } = fakeOutlook();
  const store = new OutlookStore();
  // Starts from a connected account and changes only its state, so the form has an account but no
  // network.
  store.initializeOutlook({ ...connected, state: 'offline' });
  renderInWindow(
    <OutlookStoreContext value={store}>
      <UnsavedWorkContext value={new UnsavedWorkRegistry()}>
        <OutlookSignature />
      </UnsavedWorkContext>
    </OutlookStoreContext>,
    { api },
  );
  // The field stays disabled until the stored signature has been read, so typing has to wait for
  // that.
  await waitFor(() => expect(screen.getByRole('textbox')).toBeEnabled());
  await userEvent.fill(screen.getByRole('textbox'), 'Amira');
  await userEvent.click(screen.getByRole('button', { name: 'Signatur speichern' }));
  // The last call counts, because loading calls the same function without a text.
  await waitFor(() => expect(api.outlookSignature).toHaveBeenLastCalledWith('Amira'));
});
