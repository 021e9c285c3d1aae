import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { idleUpdate } from '../../bridge/updates';
import { renderInWindow } from '../kit/testing/renderInWindow';
import type { SettingsInputs } from '../shell/SettingsInputs';
import { Workspace } from './Workspace';

const nothing = () => undefined;
const settings: SettingsInputs = {
  info: null,
  update: idleUpdate,
  checkingUpdates: false,
  leaving: null,
  leaveDisabled: false,
  presence: null,
  onCheckForUpdates: nothing,
  onRestartForUpdate: nothing,
  onOpenChangelog: nothing,
  onSetPresenceEnabled: nothing,
  onSignOut: nothing,
  onDeleteLocalData: nothing,
};

test('an area chosen in the sidebar comes on screen', async () => {
  renderInWindow(<Workspace {...settings} />);
  await userEvent.click(screen.getByRole('button', { name: 'Kursmaterial' }));
  expect(await screen.findByRole('heading', { level: 1 })).toHaveTextContent('Kursmaterial');
});
