/*
 * Sends a question with ten large attachments through the app and measures how long the main
 * process is blocked at worst. Real files are written to a temporary folder, picked through a
 * replaced file dialog and sent from the window, while a monitor in the main process records
 * delays of its event loop. A value counts only if the server received all files in full and the
 * answer ended well. The comparison value is taken in the same main process, so both run under the
 * same conditions.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { signIn, startApp } from '../runningApp';
import type { Rows } from './rows';

const count = 10;
const size = 4 * 1024 * 1024;

/** A Word document as far as its content tells, whose parts come late. */
function largeDocument(): Buffer {
  // The filler is shortened by the 4 bytes in front and the 37 of `parts`, which makes exactly
  // 4,194,304 bytes. The check on arrival compares with `size`, so this sum has to stay right.
  const parts = '[Content_Types].xml word/document.xml';
  return Buffer.concat([
    Buffer.from('PK\x03\x04'),
    Buffer.alloc(size - 4 - parts.length, 'Tovilo'),
    Buffer.from(parts),
  ]);
}

export const rows: Rows = {
  // The longest stretch in which the main process does nothing else while a question with ten files goes out, beside
  // writing the same question as JSON.
  'chat.files': {
    unit: 'ms',
    runs: 7,
    prepare: async () => {
      const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-bench-'));
      const running = await startApp();
      const { app, page, servers } = running;
      await signIn(running);
      const files = Array.from({ length: count }, (_, at) => path.join(folder, `Unterlagen ${at}.docx`));
      for (const file of files) await writeFile(file, largeDocument());
      // Replaced inside the main process, the dialog answers at once with the prepared paths, and
      // no system window waits for a person.
      await app.evaluate(({ dialog }, filePaths) => {
        dialog.showOpenDialog = () => Promise.resolve({ canceled: false, filePaths });
      }, files);

      const value = async (): Promise<number> => {
        const answer = servers.world.chats.writeNext();
        const question = await page.evaluate(async () => {
          const session = await window.api.getSession();
          const generation = session.ok ? session.data.generation : -1;
          const picked = await window.api.pickZuzChatFiles(generation);
          const attachments = picked.ok ? picked.data?.files.map(({ token }) => token) : undefined;
          return { generation, attachments: attachments ?? [] };
        });
        // Watching begins after the files were picked, so picking is not measured. The monitor is
        // put on `globalThis` because the later call into the main process shares no variables
        // with this one.
        await app.evaluate(() => {
          const { monitorEventLoopDelay } = process.getBuiltinModule('node:perf_hooks');
          const delay = monitorEventLoopDelay({ resolution: 1 });
          delay.enable();
          Object.assign(globalThis, { delay });
        });
        const ended = page.evaluate(async ({ generation, attachments }) => {
          // The stream is listened to before the question is sent, so that an early end is not
          // missed.
          const end = new Promise<boolean>((resolve) => {
            const leave = window.api.onZuzChatStream(({ type }) => {
              if (type !== 'done' && type !== 'error') return;
              leave();
              resolve(type === 'done');
            });
          });
          const question = { chatId: null, text: 'Was steht hier?', model: 'sol-2', attachments };
          const sent = await window.api.sendZuzChatMessage(question, crypto.randomUUID(), generation);
          return sent.ok && (await end);
        }, question);
        // If sending fails, the server may never see a question. `ended` then settles the race
        // with `undefined`, and the check below throws instead of waiting on.
        const received = await Promise.race([answer.asked, ended.then(() => undefined)]);
        const longest = await app.evaluate(() => {
          const { delay } = globalThis as unknown as { delay: { disable(): void; max: number } };
          delay.disable();
          // The monitor counts in nanoseconds: a `max` of 12,000,000 becomes 12 ms.
          return delay.max / 1e6;
        });
        if (received) answer.start().end();
        const whole = received?.files.filter(({ data }) => data.length === size) ?? [];
        if (whole.length !== count || !(await ended)) {
          throw new Error('The files did not arrive whole.');
        }
        // Recorded questions hold 40 MiB of files each, so they are dropped before the next run.
        servers.world.chats.received.length = 0;
        return longest;
      };

      const beside = (): Promise<number> =>
        app.evaluate(
          (_electron, [files, bytes]) => {
            // Encoding happens before the clock starts; what is timed is writing the text, about
            // 5.6 million characters for each file.
            const content = Buffer.alloc(bytes, 'Tovilo').toString('base64');
            const attachments = Array.from({ length: files }, () => ({ data_url: content }));
            const start = performance.now();
            JSON.stringify({ question: 'Was steht hier?', attachments }, null, 2);
            return performance.now() - start;
          },
          [count, size] as const,
        );

      const close = async (): Promise<void> => {
        await running.close();
        await rm(folder, { recursive: true });
      };
      return { value, beside, close };
    },
  },
};
