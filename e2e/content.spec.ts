import { createHash } from 'node:crypto';
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { Page } from '@playwright/test';
import type { FeedAudience } from '../bridge/workspace';
import { expect, signIn, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

const lines = '/tovilo/report-lines.json';

/** Whether the class of this sign-in is offered something, as far as it is known yet. */
const expectAudience = ({ page }: Pick<RunningApp, 'page'>, audience: FeedAudience): Promise<void> =>
  expect
    .poll(() => page.evaluate(() => window.api.getSnapshots()))
    .toMatchObject({ data: { learningAudience: audience } });

/** Opens the week that was begun. */
async function openWeek({ page }: Pick<RunningApp, 'page'>): Promise<void> {
  await page.locator('[data-nav="berichtsheft"]').click();
  await page.locator('button.row', { hasText: 'In Bearbeitung' }).click();
}

const dataFolder = ({ app }: RunningApp): Promise<string> =>
  app.evaluate((electron) => electron.app.getPath('userData'));

const thursday = async (page: Page) => {
  await page.getByRole('button', { name: /^Do / }).click();
  return page.getByRole('textbox', { name: 'Donnerstag: Zeile 1' });
};

test('the report book proposes what the class did, also without the content server, and asks for no other class', async () => {
  await using kept = await keepHome();
  const { arrivals, faults, world } = kept.servers;
  const date = world.reports.of(world.people.named('azeidler'))[1]?.days[3]?.date;
  const done = world.content.reportLines?.days.find((day) => day.date === date)?.lines[0] ?? '';
  const asked = () => arrivals.filter(({ url }) => url.includes('//content.test/')).length;

  const first = await startApp(kept);
  const classAddress = `ref_id=${world.repository.titled('FISI 25-A').refId}`;
  faults.status(classAddress, 503);
  await signIn(first);
  const sent: (string | null)[] = [];
  const look = (request: Request): Response => {
    sent.push(request.headers.get('cookie'), request.headers.get('referer'));
    return Response.json(world.content.reportLines, { headers: { 'Set-Cookie': 'visitor=1', ETag: '"1"' } });
  };
  faults.add(lines, { kind: 'answer', answer: look });
  // Nobody knows yet which class it is. The app waits for its page only so long: it is asked for just before the week.
  await first.page.locator('[data-nav="berichtsheft"]').click();
  const classPage = faults.hold(classAddress);
  await first.page.evaluate(() => void window.api.getClassNotices());
  await classPage.arrived;
  await openWeek(first);
  await expect(first.page.locator('.report-fill')).toContainText('werden geprüft');
  await expectAudience(first, 'unknown');
  classPage.release();
  await expect(await thursday(first.page)).toHaveValue(done);
  const data = await dataFolder(first);
  await first.close();

  // The next day, the server does not answer.
  const file = path.join(data, 'report-lines', 'index.json');
  const index = JSON.parse(await readFile(file, 'utf8')) as { readonly checkedAt: number };
  await writeFile(file, JSON.stringify({ ...index, checkedAt: index.checkedAt - 86_400_000 }));
  const held = faults.hold(lines);
  const second = await startApp(kept);
  await signIn(second);
  await expectAudience(second, 'offered');
  await openWeek(second);
  const line = await thursday(second.page);
  await held.arrived;
  await expect(line).toHaveValue(done);
  held.release();
  expect(sent).toEqual([null, null]);

  await second.page.evaluate(() => window.api.signOut());
  const before = asked();
  await signIn(second, 'joezdemir');
  await expectAudience(second, 'other-class');
  await openWeek(second);
  await expect(second.page.locator('.report-fill')).toContainText('Keine Vorschläge');
  expect(asked()).toBe(before);
  await second.close();
});

/** Shows pages of stored lessons in frames, as earlier versions did, and answers what the script says in each. */
const inLessons = ({ app }: RunningApp, page: string, script: string): Promise<unknown> =>
  app.evaluate(
    async ({ BrowserWindow, protocol }, [file, code]) => {
      const lesson = `<!doctype html><script>parent.postMessage(${code}, '*')</script>`;
      protocol.unhandle('tovilo-view');
      protocol.handle('tovilo-view', () => new Response(lesson, { headers: { 'Content-Type': 'text/html' } }));
      const window = new BrowserWindow({ show: false });
      await window.loadFile(file);
      return window.webContents.executeJavaScript('all').finally(() => window.destroy()) as Promise<unknown>;
    },
    [page, script] as const,
  );

test('the deletion of the local data takes stored lessons, and what their pages kept', async () => {
  await using kept = await keepHome();
  const keys = ['2026-03-02|NET1|1', '2026-03-03|NET1|2'];
  const hosts = keys.map((key) => `day-${createHash('sha256').update(key).digest('hex').slice(0, 32)}`);
  const lastGood = keys.map((key, at) => {
    const contentUrl = `modules/NET1/day-0${at + 1}/summary.html`;
    const artifact = { contentUrl, kind: 'html', mime: 'text/html; charset=utf-8', sha256: '0'.repeat(64), size: 1 };
    return [`${key}\0summary`, { key, part: 'summary', artifact }] as const;
  });
  const page = path.join(kept.home, 'lessons.html');
  const collect = `const answers = [];
    const all = new Promise((resolve) =>
      addEventListener('message', ({ data }) => answers.push(data) === ${hosts.length} && resolve(answers)));`;
  const frames = hosts.map((host) => `<iframe src="tovilo-view://${host}/summary.html"></iframe>`);
  await writeFile(page, `<!doctype html><script>${collect}</script>${frames.join('')}`);

  const first = await startApp(kept);
  const data = await dataFolder(first);
  const write = "localStorage.setItem('answer', '7') ?? localStorage.length";
  expect(await inLessons(first, page, write)).toEqual([1, 1]);
  await first.close();
  const views = path.join(data, 'learning-content', 'original-views');
  await mkdir(views, { recursive: true });
  await writeFile(
    path.join(views, 'index.json'),
    JSON.stringify({ format: 1, lastGood: Object.fromEntries(lastGood) }),
  );

  const second = await startApp(kept);
  expect(await second.page.evaluate(() => window.api.deleteLocalData())).toMatchObject({ ok: true });
  expect(await readdir(data)).not.toContain('learning-content');
  expect(await inLessons(second, page, 'localStorage.length')).toEqual([0, 0]);
  await second.close();
});
