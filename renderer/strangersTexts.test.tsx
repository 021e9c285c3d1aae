import type {} from '@vitest/browser-playwright';
import type { ReactNode } from 'react';
import { beforeAll, expect, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { ChatMessage } from './chat/log/ChatMessage';
import { renderInWindow } from './kit/testing/renderInWindow';
import { Reader } from './mail/reader/Reader';
import { detailOf, mailOf } from './mail/testing/mails';
import { PlainText } from './preview/PlainText';
import { RichText } from './richText/RichText';

const nothing = () => undefined;
const mail = mailOf('1');
const mailWith = (body: string) => {
  const detail = { ok: true, data: { ...detailOf(mail), body } } as const;
  return <Reader message={mail} detail={detail} actions={null} onRetry={nothing} onBack={nothing} />;
};

/** The seconds that the processor has worked for the page, whatever else the computer does. */
async function workedFor(): Promise<number> {
  // What was drawn comes on screen first.
  for (let count = 0; count < 3; count++) await new Promise(requestAnimationFrame);
  const { metrics } = await cdp().send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration')?.value ?? NaN;
}

// In letters that the window's own font lacks, as Hindi or Arabic ones.
const words = 'हिन्दी भाषा '.repeat(16_000);
const lines = 'ह\n'.repeat(200_000);
const paragraphs = 'ह\n\n'.repeat(100_000);

beforeAll(async () => {
  // With the font, all that is on screen is drawn anew.
  renderInWindow('Hallo');
  await document.fonts.load('14px "Inter Variable"');
  await cdp().send('Performance.enable', { timeDomain: 'threadTicks' });
});

test.each<readonly [string, string, (text: string) => ReactNode]>([
  ['a mail of words', words, mailWith],
  ['a mail of lines', lines, mailWith],
  ['a mail of paragraphs', paragraphs, mailWith],
  ['a file', words, (text) => <PlainText text={text} />],
  ['a document', words, (text) => <RichText html={`<pre>${text}</pre>`} />],
  [
    'a question to ChatGPT',
    words,
    (content) => {
      const entry = { key: '1', role: 'user', content, createdAt: null } as const;
      return <ChatMessage entry={entry} today="" question={undefined} onAskAgain={nothing} />;
    },
  ],
])('%s without end does not stop the window', async (_what, text, draw) => {
  // Else what the tests before have left is cleared away in the middle of this one.
  await cdp().send('HeapProfiler.collectGarbage');
  const before = await workedFor();
  renderInWindow(<div style={{ width: 600 }}>{draw(text)}</div>);
  // Each takes a second at most. Where the browser goes through all of it for each line, it is up to a minute.
  expect((await workedFor()) - before).toBeLessThan(5);
});
