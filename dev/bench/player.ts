import type { Page } from 'playwright-core';
import { endApp, signIn, startApp } from '../runningApp';
import { chooseArea } from '../pictures/frame';
import { startServers, type Servers } from '../servers';
import type { Question } from '../servers/life/exams';
import type { Row, Rows } from './rows';

const title = 'Prüfung mit vielen Fragen';

/** An exam with more questions than any measurement answers. */
function offerExam({ world }: Servers): void {
  const { exams, repository } = world;
  const { refId } = repository.add({ kind: 'tst', title }, repository.titled('Prüfungen FISI 25-A').refId);
  const questions = Array.from({ length: 60 }, (_, at): Question => ({
    id: String(at),
    kind: 'single',
    title: `Aufgabe ${at + 1}`,
    text: 'Welche dieser Aussagen trifft auf ein geswitchtes Netz mit mehreren VLANs zu?',
    options: ['Ein Router verbindet sie.', 'Ein Hub trennt sie.', 'Sie teilen sich eine Broadcast-Domäne.'],
    solution: ['0'],
    points: 1,
  }));
  exams.add(refId, { questions });
}

/** Chooses an answer and goes on; answers how long the next question took to be there, in milliseconds. */
export const answerAndGoOn = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const main = document.querySelector('.view:not([hidden]) main');
    const next = [...(main?.querySelectorAll('button') ?? [])].find(
      ({ textContent }) => textContent.trim() === 'Weiter',
    );
    const option = main?.querySelector<HTMLInputElement>('input[type="radio"]');
    if (!main || !next || !option) throw new Error('No question is on screen.');
    const before = main.querySelector('h2[tabindex]')?.textContent;
    option.click();
    // The choice is drawn before anybody can go on.
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    const start = performance.now();
    next.click();
    await new Promise<void>((there) => {
      new MutationObserver((_changes, observer) => {
        if (main.querySelector('h2[tabindex]')?.textContent === before || main.querySelector('input:disabled')) return;
        observer.disconnect();
        requestAnimationFrame(() => there());
      }).observe(main, { subtree: true, childList: true, characterData: true, attributes: true });
    });
    return performance.now() - start;
  });

const next = (unit: Row['unit'], runs: number, measure: (page: Page, servers: Servers) => Promise<number>): Row => ({
  unit,
  runs,
  prepare: async () => {
    const servers = await startServers();
    offerExam(servers);
    const running = await startApp({ servers });
    const { page } = running;
    await signIn(running);
    await chooseArea(running, 'exams');
    const main = page.locator('.view:not([hidden]) main');
    await main.getByRole('article', { name: title }).getByRole('button', { name: 'Prüfung starten' }).click();
    await main.getByRole('heading', { name: 'Prüfung jetzt starten?' }).waitFor();
    await main.getByRole('button', { name: 'Prüfung starten' }).click();
    await main.getByRole('radio').first().waitFor();
    const close = async (): Promise<void> => {
      // An exam that runs would have to be asked about.
      await endApp(running);
      await servers.close();
    };
    return { value: () => measure(page, servers), close };
  },
});

export const rows: Rows = {
  // "Weiter" with an answer to save: the save, the way on, and the next question. Without one it is one less.
  'player.next.requests': next('requests', 3, async (page, { arrivals }) => {
    const before = arrivals.length;
    await answerAndGoOn(page);
    return arrivals.length - before;
  }),
  // From the click on "Weiter", with an answer to save, to the next question on screen.
  'player.next': next('ms', 20, (page) => answerAndGoOn(page)),
};
