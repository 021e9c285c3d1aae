import { closeWelcome } from '../runningApp';
import type { Places } from './places';

export const beforeSignIn: Places = {
  signIn: closeWelcome,
  welcome: ({ page }) => page.getByRole('dialog').waitFor(),
};

export const places: Places = {
  releaseNotes: async ({ page }) => {
    await page.locator('[data-nav="settings"]').click();
    await page.getByRole('button', { name: /^(Neuigkeiten|What's new)$/ }).click();
    await page.getByRole('dialog').waitFor();
  },
};
