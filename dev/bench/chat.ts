/*
 * Measures the chat in a running app against local servers: how many requests it makes when it is
 * opened and when a question is asked, and how long it takes to paint a new piece of an answer or
 * a typed letter. Rows build their app in `prepare`, through the shared helpers that sign in and
 * open the chat, and hand back `value` for one measurement and `close` for the end. Request counts
 * are differences or totals in the list of arrivals that the servers keep, while times are taken
 * inside the window, so that the way between test and app is not in them.
 */
import { chooseArea } from '../pictures/frame';
import { signIn, startApp, type RunningApp } from '../runningApp';
import { longAnswer } from '../servers/life/conversations';
import type { Rows } from './rows';

/** What the app has asked of the chat so far. */
const asked = ({ servers }: RunningApp): number =>
  servers.arrivals.filter(({ url }) => url.includes('/_chatgpt/')).length;

const field = ({ page }: RunningApp) => page.locator('#chat-input');

async function openChat(running: RunningApp): Promise<void> {
  await chooseArea(running, 'chatgpt');
  await field(running).waitFor();
}

/** The signed-in app with an open chat. */
async function withChat(): Promise<RunningApp> {
  const running = await startApp();
  await signIn(running);
  await openChat(running);
  return running;
}

/**
 * One repetition is longer than `longAnswer` itself, so rounding up yields enough text and the cut
 * makes the length exact. Were `longAnswer` 3,000 characters long, 20,000 would need 7
 * repetitions, 21,014 characters, of which 20,000 stay.
 */
const words = (length: number): string =>
  longAnswer
    .concat('\n\n')
    .repeat(Math.ceil(length / longAnswer.length))
    .slice(0, length);

/** An answer that has grown this long, and the time from its next piece until that is painted. */
async function growing(length: number) {
  const running = await withChat();
  const answer = running.servers.world.chats.writeNext();
  await field(running).fill('Erkläre mir alles.');
  await field(running).press('Enter');
  await answer.asked;
  answer.start().write(`${words(length)}\n\nEnde`);
  const log = running.page.getByRole('log');
  // The last word of the first piece is on screen before anything is measured, so the cost of
  // drawing the long text stays out of the first value.
  await log.getByText('Ende').waitFor();
  const value = async (): Promise<number> => {
    // The listener has to be in place before the next piece is written, or the piece could pass
    // unnoticed. The promise is wrapped in an object because `evaluateHandle` would otherwise wait
    // for it here, before `answer.write` was reached. The clock starts when the piece arrives in
    // the window; the timeout inside the frame callback runs after that frame was drawn.
    const painted = await running.page.evaluateHandle(() => {
      const time = new Promise<number>((resolve) => {
        const stop = window.api.onZuzChatStream(() => {
          const start = performance.now();
          stop();
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
        });
      });
      return { time };
    });
    answer.write(' und noch ein Wort');
    return painted.evaluate(({ time }) => time);
  };
  const close = async (): Promise<void> => {
    answer.end();
    await running.close();
  };
  return { value, close };
}

export const rows: Rows = {
  'chat.open.requests': {
    unit: 'requests',
    runs: 1,
    prepare: () =>
      Promise.resolve({
        // Opening is itself what is measured, so the app starts here and not in `prepare`. The
        // sidebar's first entry is awaited so that the requests which fill it are counted too.
        value: async () => {
          const running = await withChat();
          await running.page.locator('.chat-sidebar li').first().waitFor();
          const count = asked(running);
          await running.close();
          return count;
        },
      }),
  },
  'chat.ask.requests': {
    unit: 'requests',
    runs: 3,
    prepare: async () => {
      const running = await withChat();
      await running.page.locator('.chat-sidebar li').first().waitFor();
      const value = async (): Promise<number> => {
        const before = asked(running);
        const ended = running.page.locator('article[data-status]:not([data-status="streaming"])');
        // Positions count from zero, so `nth(known)` is the first finished message beyond those
        // there before: with 4 known, it waits for the fifth.
        const known = await ended.count();
        await field(running).fill('Was ist ein Switch?');
        await field(running).press('Enter');
        await ended.nth(known).waitFor();
        return asked(running) - before;
      };
      return { value, close: running.close };
    },
  },
  // At the end of a long answer, beside the end of a short one.
  'chat.stream': {
    unit: 'ms',
    runs: 25,
    prepare: async () => {
      // The two are built one after the other, each in an app of its own, and both stay open until
      // `close`.
      const [long, short] = [await growing(20_000), await growing(1000)];
      return {
        value: long.value,
        beside: short.value,
        close: async () => {
          await long.close();
          await short.close();
        },
      };
    },
  },
  // From a key until its letter is painted, below fifty questions with their answers.
  'chat.type': {
    unit: 'ms',
    runs: 25,
    prepare: async () => {
      const running = await startApp();
      const { chats, people } = running.servers.world;
      const turns = Array.from({ length: 50 }, (_, at) => ({ question: `Frage ${at + 1}`, answer: longAnswer }));
      chats.add(people.named('azeidler'), 'Fünfzig Fragen', new Date(), turns);
      await signIn(running);
      await openChat(running);
      const { page } = running;
      await page.locator('.chat-sidebar').getByRole('button', { name: 'Fünfzig Fragen' }).first().click();
      const log = page.getByRole('log');
      // Older messages come in steps of ten. With 10 shown, the oldest is question 41, then 31, 21
      // and 11; after the fourth click question 1 appears. Waiting for the oldest one before each
      // click keeps a click from coming before the last step is drawn. The match is exact because
      // "Frage 1" is also part of "Frage 10".
      for (let shown = 10; shown < 50; shown += 10) {
        await log.getByText(`Frage ${51 - shown}`, { exact: true }).waitFor();
        await log.getByRole('button', { name: 'Ältere Nachrichten laden' }).click();
      }
      await log.getByText('Frage 1', { exact: true }).waitFor();
      await field(running).focus();
      const value = (): Promise<number> =>
        page.evaluate(async () => {
          const question = document.querySelector<HTMLTextAreaElement>('#chat-input');
          const start = performance.now();
          // `setRangeText` changes the text without firing an event, so the app learns of the
          // letter through the event sent by hand.
          question?.setRangeText('a');
          question?.dispatchEvent(new InputEvent('input', { bubbles: true }));
          await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          return performance.now() - start;
        });
      const close = async (): Promise<void> => {
        // The letters typed while measuring are removed, so that no unsent question is left when
        // the app closes.
        await field(running).fill('');
        await running.close();
      };
      return { value, close };
    },
  },
};
