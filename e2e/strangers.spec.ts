import { connectOutlook } from '../dev/connectOutlook';
import { endApp } from '../dev/runningApp';
import { expect, signIn, startApp, test, type RunningApp } from './app';

const many = 300_000;

/** What somebody sends to make the app stand still. Each would hold it up for longer than a test waits. */
const texts = {
  Leerzeichen: `Hallo${' '.repeat(many)}du`,
  Akzente: `e${'\u0301'.repeat(many)}`,
  Endlos: 'ب'.repeat(many),
  Arabisch: 'كتاب الطالب '.repeat(many / 12),
  Richtung: '\u202efdp.exe '.repeat(many / 100),
};

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  const { mailboxes, outlook, people, repository } = running.servers.world;
  const amira = people.named('azeidler');
  for (const [name, text] of Object.entries(texts)) {
    mailboxes.deliver(amira, { from: people.named('joezdemir'), subject: name, text, at: new Date() });
    const account = outlook.accounts.at('amira.zeidler@schule.test');
    outlook.mailboxes.put(account, 'inbox', { subject: name, html: `<p>${text}</p>` });
    repository.add({ kind: 'crs', title: `${name} ${text}`, members: [amira], inside: [] });
  }
  await signIn(running);
});
test.afterAll(() => endApp(running));

const view = () => running.page.locator('.view:not([hidden])');
const go = (area: string) => running.page.locator(`[data-nav="${area}"]`).click();

test('a mail on zUdirav opens, whatever it is full of', async () => {
  await go('mail');
  for (const name of Object.keys(texts)) {
    await view().locator('[data-mail-id]').filter({ hasText: name }).click();
    await expect(view().getByRole('article', { name })).toContainText(/Hallo|é|e\u0301|ب|exe/);
  }
});

test('a course opens, whatever it is called', async () => {
  await go('courses');
  for (const name of Object.keys(texts)) {
    await view()
      .getByRole('option', { name: new RegExp(`^${name}`) })
      .click();
    await expect(view().getByRole('heading', { level: 1, name: new RegExp(`^${name}`) })).toBeVisible();
    await view().getByRole('navigation', { name: 'Pfad' }).getByRole('button', { name: 'Meine Kurse' }).click();
  }
});

test('ChatGPT writes whatever it likes', async () => {
  await go('chatgpt');
  for (const [name, text] of Object.entries(texts)) {
    const answer = running.servers.world.chats.writeNext();
    const field = view().getByRole('textbox', { name: 'Deine Frage' });
    await field.fill(name);
    await field.press('Enter');
    await answer.asked;
    answer.start().write(`${text} Ende.`).end();
    const shown = view().getByRole('article', { name: 'ZUZ ChatGPT' }).last();
    await expect(shown).toContainText('Ende.');
    // Until then the next question is not taken.
    await expect(shown).toHaveAttribute('data-status', 'done');
  }
});

test('an Outlook mail opens, whatever it is full of', async () => {
  await connectOutlook(running);
  const mailbox = running.page.locator('#mail-outlook');
  for (const name of Object.keys(texts)) {
    await mailbox.locator('[data-mail-id]').filter({ hasText: name }).click();
    await expect(mailbox.getByRole('article', { name })).toContainText(/Hallo|e\u0301|ب|exe/);
  }
});
