import { setTimeout as wait } from 'node:timers/promises';
import type { DevToolsSession } from '../chromium/devtools';

/** A page that does not answer for so long is left without its consent, as in the browser. */
const longestWait = 5000;

// Only a page that somebody has used may object.
const ask = `(() => {
  if (!navigator.userActivation.hasBeenActive) return false;
  const event = document.createEvent('BeforeUnloadEvent');
  event.initEvent('beforeunload', false, true);
  dispatchEvent(event);
  return event.defaultPrevented || event.returnValue !== '';
})()`;

/** Whether the page wants to keep the person from leaving it. */
export async function objects(page: DevToolsSession): Promise<boolean> {
  const answered = new AbortController();
  const answer = page
    .send('Runtime.evaluate', { expression: ask, returnByValue: true })
    .then(({ result }) => result.value === true)
    .catch(() => false)
    .finally(() => answered.abort());
  const silence = wait(longestWait, false, { signal: answered.signal }).catch(() => answer);
  return Promise.race([answer, silence]);
}
