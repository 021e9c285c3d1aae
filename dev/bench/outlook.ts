import path from 'node:path';
import { Worker } from 'node:worker_threads';
import { BodyCleaner } from '../../main/services/outlook/cleanBody';
import { connectOutlook } from '../connectOutlook';
import { root, signIn, startApp } from '../runningApp';
import { longestStretch } from './reader';
import type { Rows } from './rows';

const bodies = new BodyCleaner(
  new AbortController().signal,
  // The measurement's own loader would be its loader too, and rewrite the script.
  (resourceLimits) => new Worker(path.join(root, 'out/main/mailWorker.cjs'), { resourceLimits, execArgv: [] }),
);

/** As much text as a month of answers that quote each other. */
const longMail = `<table>${'<tr><td style="padding:4px"><p class="MsoNormal"><span lang="DE">Der Unterricht beginnt wie immer um acht.</span></p></td></tr>'.repeat(450)}</table>`;

export const rows: Rows = {
  // How long the main process answers nothing while it has mails cleaned that were made to hold it up.
  'outlook.hostile': {
    unit: 'ms',
    runs: 7,
    prepare: () => {
      const worst = ['<br>'.repeat(250_000), '<i>'.repeat(29_000) + '</b>'.repeat(29_000), '<div>'.repeat(50_000)];
      const value = () =>
        longestStretch(async () => {
          for (const content of worst) await bodies.clean({ isHtml: true, content });
          await bodies.clean({ isHtml: false, content: 'Ende\n'.repeat(250_000) });
        });
      return Promise.resolve({ value });
    },
  },
  // From the press on a mail of 60 KB to its text.
  'outlook.open': {
    unit: 'ms',
    runs: 11,
    prepare: async () => {
      const running = await startApp();
      await signIn(running);
      const { accounts, mailboxes } = running.servers.world.outlook;
      const account = accounts.at('amira.zeidler@schule.test');
      for (const subject of ['Lang A', 'Lang B'])
        mailboxes.put(account, 'inbox', { subject, html: `${longMail}<p>Ende ${subject}</p>`, read: true });
      await connectOutlook(running);
      await running.page.locator('#mail-outlook [data-mail-id]').first().waitFor();
      let next = 'Lang A';
      const value = async (): Promise<number> => {
        const subject = next;
        next = subject === 'Lang A' ? 'Lang B' : 'Lang A';
        return running.page.evaluate(async (wanted) => {
          const rowsThere = [...document.querySelectorAll<HTMLElement>('#mail-outlook [data-mail-id]')];
          const start = performance.now();
          rowsThere.find((row) => row.textContent.includes(wanted))?.click();
          do await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
          while (!document.querySelector('#mail-outlook article')?.textContent.includes(`Ende ${wanted}`));
          return performance.now() - start;
        }, subject);
      };
      return { value, close: running.close };
    },
  },
};
