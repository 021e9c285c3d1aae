import { chooseMicrosoftAccount } from './microsoftBrowser';
import type { RunningApp } from './runningApp';

/** What the app opens in the system's browser when somebody does this. */
export async function openedBy({ app }: Pick<RunningApp, 'app'>, act: () => Promise<void>): Promise<string> {
  await app.evaluate(({ shell }) => {
    const opened = new Promise<string>((resolve) => {
      shell.openExternal = (url) => {
        resolve(url);
        return Promise.resolve();
      };
    });
    Object.assign(globalThis, { opened });
  });
  await act();
  return app.evaluate(() => Reflect.get(globalThis, 'opened') as Promise<string>);
}

/** Connects the Outlook mailbox from its tab in the mail area, as a person does. */
export async function connectOutlook(running: RunningApp, address = 'amira.zeidler@schule.test'): Promise<void> {
  const mail = running.page.locator('.mail-page');
  await running.page.locator('[data-nav="mail"]').click();
  await mail.getByRole('tab', { name: 'Outlook' }).click();
  await mail.getByRole('radio', { name: 'Outlook Graph' }).click();
  const url = await openedBy(running, () =>
    mail.getByRole('button', { name: /^(Outlook-Konto verbinden|Connect Outlook account)$/ }).click(),
  );
  await chooseMicrosoftAccount(running.servers, url, address);
}
