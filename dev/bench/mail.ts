/*
 * Measures the mail area with full folders and a large address book: reading a listing, drawing,
 * searching, composing and suggesting, and the requests that opening and sending cost. The helpers
 * change the servers' world first and open the mailbox afterwards, since the app shows what it
 * fetched. Times on screen are taken inside the page, so that the way between test and page isn't
 * counted. Request counts are the growth of `arrivals` during a run. Runs share one app, so each
 * of them restores or uses up the state that the next one relies on.
 */
import type { Page } from 'playwright';
import { parse } from 'parse5';
import { adapter } from 'parse5-htmlparser2-tree-adapter';
import { mailRows } from '../../main/ecampus/mail/listFolder';
import { rememberMailListing } from '../../main/ecampus/mail/mailbox';
import { readPage } from '../../main/ecampus/page';
import { parseControlIds } from '../../main/ecampus/routes';
import { chooseArea } from '../pictures/frame';
import { endApp, signIn, startApp, type RunningApp } from '../runningApp';
import { startServers } from '../servers';
import { signedInClient } from '../servers/client';
import type { Person } from '../servers/life/people';
import type { World } from '../servers/world';
import { reachServers } from '../servers/reach.cjs';
import { plainRows } from './courses';
import { longestStretch } from './reader';
import { timed, type Rows } from './rows';

const origin = 'https://zudirav.test';

/** Fills Amira's inbox with as many mails as are listed at once. */
function fillInbox({ mailboxes, people }: World, count = mailRows): void {
  const amira = people.named('azeidler');
  const writers = people.all.filter(({ id }) => id !== amira.id);
  // Drops the mails of the whole world, not only Amira's, so that the count on screen is exactly
  // `count`.
  mailboxes.mails = [];
  // Counting from 1 puts mail 1 an hour back and mail 800 eight hundred hours back, so a higher
  // number is an older mail. The subjects' numbers are what the searches below count on.
  for (let at = 1; at <= count; at++) {
    mailboxes.deliver(amira, {
      from: writers[at % writers.length] ?? amira,
      subject: `Aufgabe ${at}: Unterlagen zum Unterrichtstag`,
      text: 'Hallo Amira,\n\ndie Unterlagen liegen im Kurs.',
      at: new Date(Date.now() - at * 3_600_000),
      read: true,
    });
  }
}

/** Puts Amira into groups with a thousand others; the platform lists 800 people at most. */
function fillAddressBook({ people, repository }: World): void {
  const others = Array.from({ length: 1000 }, (_, at) => ({
    id: String(900_000 + at),
    login: `person${at}`,
    firstName: 'Person',
    lastName: String(at),
    role: 'trainee' as const,
  }));
  // The cast lifts the read-only type; the push changes the world's own list, so the new people
  // exist for whatever else reads it.
  (people.all as Person[]).push(...others);
  const amira = people.named('azeidler');
  // Amira is in both groups and each of the others in just one, which makes 501 members a group
  // and a thousand different people besides her.
  repository.add({ kind: 'grp', title: 'Haus A', members: [amira, ...others.slice(0, 500)] });
  repository.add({ kind: 'grp', title: 'Haus B', members: [amira, ...others.slice(500)] });
}

/** Reads the page of a long inbox with all that a listing is read for. */
async function listingReader(): Promise<{ readonly html: string; readonly read: () => Promise<void> }> {
  const servers = await startServers();
  const leave = reachServers(servers);
  try {
    fillInbox(servers.world);
    const client = await signedInClient(servers);
    client.stopKeepAlive();
    const url = `${origin}/ilias.php?baseClass=ilMailGUI&cmd=showFolder&mtable_trows=${mailRows}`;
    // Fetched once; `read` works on this text alone, so the servers can be closed before the first
    // measurement.
    const { html } = await client.fetchIliasPage(url);
    const read = async (): Promise<void> => {
      const page = await readPage(html, url);
      parseControlIds(page);
      // A listing read only in part would look fast, so it fails instead.
      if (rememberMailListing(client, page)?.listing.messages.length !== mailRows)
        throw new Error('Mails are missing.');
    };
    return { html, read };
  } finally {
    // Runs after a failure too, so that neither the redirection nor the servers outlive the
    // preparation.
    leave();
    await servers.close();
  }
}

async function openMailbox(running: RunningApp): Promise<void> {
  await signIn(running);
  await chooseArea(running, 'mail');
  // Needs at least one mail in the inbox; with an empty one this wait would run into its timeout.
  await running.page.locator('[data-mail-id]').first().waitFor();
}

/** The time from a new query until so many mails are on screen. */
const searched = (page: Page, query: string, count: number): Promise<number> =>
  page.evaluate(
    async ([text, expected]) => {
      // This function runs in the page and can't see the variables around it, hence the query and
      // the count come in as an argument.
      const input = document.querySelector<HTMLInputElement>('.topbar input[type="search"]');
      if (!input) throw new Error('There is no search.');
      const start = performance.now();
      // React only notices a value that is set past its own setter.
      Reflect.set(HTMLInputElement.prototype, 'value', text, input);
      input.dispatchEvent(new Event('input', { bubbles: true }));
      // The frame's callback runs before the drawing and the timeout after it, so the count is
      // checked once a frame is drawn. The loop waits at least one frame, and would end right
      // there if the expected number were already on screen; callers therefore start from a
      // different count.
      do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
      while (document.querySelectorAll('[data-mail-id]').length !== expected);
      return performance.now() - start;
    },
    [query, count] as const,
  );

async function withLongInbox(): Promise<RunningApp> {
  const running = await startApp();
  fillInbox(running.servers.world);
  await openMailbox(running);
  return running;
}

export const rows: Rows = {
  'mail.read800': {
    unit: 'ms',
    runs: 25,
    prepare: async () => {
      const { html, read } = await listingReader();
      const value = (): Promise<number> => timed(read);
      // The bare parse of the same text into the same kind of tree, so the difference to `value`
      // is what the app adds.
      const beside = (): Promise<number> => timed(() => parse(html, { treeAdapter: adapter, scriptingEnabled: false }));
      // One round is too short for the engine to settle.
      for (let round = 0; round < 5; round++) await Promise.all([value(), beside()]);
      return { value, beside };
    },
  },
  'mail.block800': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const { read } = await listingReader();
      return { value: () => longestStretch(read) };
    },
  },
  // What opening an unread mail asks of the platform.
  'mail.open.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      const running = await startApp();
      const { mailboxes, people } = running.servers.world;
      const amira = people.named('azeidler');
      // Opening a mail marks it as read, so each run takes a fresh one from the end, "Neu 5"
      // first. Six subjects are enough for five runs; more runs need more subjects.
      const subjects = Array.from({ length: 6 }, (_, at) => `Neu ${at}`);
      for (const subject of subjects) mailboxes.deliver(amira, { from: amira, subject, text: 'x', at: new Date() });
      await openMailbox(running);
      const value = async (): Promise<number> => {
        const before = running.servers.arrivals.length;
        const subject = subjects.pop() ?? '';
        await running.page.locator('[data-mail-id]', { hasText: subject }).click();
        await running.page.getByRole('article', { name: subject }).waitFor();
        // Asks the servers' world and not the screen, because the text can be there before the
        // marking has arrived.
        while (!mailboxes.mails.some((mail) => mail.subject === subject && mail.read))
          await running.page.waitForTimeout(50);
        // The marking is the last of them, and its answer may still be on its way.
        await running.page.waitForTimeout(1500);
        return running.servers.arrivals.length - before;
      };
      return { value, close: running.close };
    },
  },
  // Beside as many plain rows with the same words.
  'mail.list800': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await withLongInbox();
      const value = async (): Promise<number> => {
        // Narrows the list to one mail first, so that the measured step has to bring back all the
        // other rows.
        await searched(running.page, 'aufgabe 777', 1);
        return searched(running.page, '', mailRows);
      };
      const words = Array.from({ length: mailRows }, (_, at) => [
        'SM',
        'Sophie Müller',
        '30.12.',
        `Aufgabe ${at + 1}: Unterlagen zum Unterrichtstag`,
      ]);
      const beside = (): Promise<number> => plainRows(running.page, words);
      return { value, beside, close: running.close };
    },
  },
  'mail.search800': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await withLongInbox();
      const value = async (): Promise<number> => {
        // Back to the full list before each search. Of the numbers 1 to 800, 19 in each of the
        // seven hundreds below 700 contain a 7, and all 100 from 700 to 799: 7 × 19 + 100 = 233.
        // Another `mailRows` or other subjects change that number.
        await searched(running.page, '', mailRows);
        // Each of these letters leaves some 300 mails.
        return searched(running.page, '7', 233);
      };
      return { value, close: running.close };
    },
  },
  // Until one can type, with the address book still on its way.
  'mail.compose': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await startApp();
      await openMailbox(running);
      // Has to be in place before the first click on compose, or the address book could arrive
      // during a run.
      running.servers.faults.hold('cmd=showMyGroups');
      const value = async (): Promise<number> => {
        const ms = await running.page.evaluate(async () => {
          const start = performance.now();
          document.querySelector<HTMLElement>('.mail-compose')?.click();
          while (document.activeElement?.getAttribute('role') !== 'combobox')
            await new Promise((painted) => requestAnimationFrame(painted));
          return performance.now() - start;
        });
        // The time is already taken, so closing isn't counted. The dialog must be gone, or the
        // next run would start with one still open.
        await running.page.keyboard.press('Escape');
        await running.page.getByRole('dialog').waitFor({ state: 'detached' });
        return ms;
      };
      return { value, close: running.close };
    },
  },
  // What sending asks of the platform, redirects included.
  'mail.send.requests': {
    unit: 'requests',
    runs: 5,
    prepare: async () => {
      const running = await startApp();
      await openMailbox(running);
      const value = async (): Promise<number> => {
        const before = running.servers.arrivals.length;
        // Calls the bridge directly, without the dialog, so the count holds nothing that composing
        // would ask for.
        await running.page.evaluate(() =>
          window.api.sendMail({ to: ['smueller'], cc: [], bcc: [], subject: 'Frage', message: 'Hallo' }),
        );
        return running.servers.arrivals.length - before;
      };
      return { value, close: running.close };
    },
  },
  // From a typed letter to its suggestions.
  'mail.suggest1000': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const running = await startApp();
      fillAddressBook(running.servers.world);
      await openMailbox(running);
      const { page } = running;
      await page.locator('.mail-compose').click();
      const field = page.getByRole('combobox').first();
      // A suggestion for this name shows that the address book has arrived; the runs then measure
      // the search and the drawing without the loading.
      await field.fill('person 999');
      await page.getByRole('option').first().waitFor();
      const value = async (): Promise<number> => {
        // Emptied outside the measured time, so that typing the letter is a change in each run.
        await field.fill('');
        return page.evaluate(async () => {
          const input = document.querySelector<HTMLInputElement>('dialog [role="combobox"]');
          const start = performance.now();
          // React only notices a value that is set past its own setter.
          Reflect.set(HTMLInputElement.prototype, 'value', 'p', input);
          input?.dispatchEvent(new Event('input', { bubbles: true }));
          do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          while (document.querySelectorAll('dialog [role="option"]').length !== 8);
          return performance.now() - start;
        });
      };
      // A new mail with a letter in it would have to be asked about.
      return { value, close: () => endApp(running) };
    },
  },
};
