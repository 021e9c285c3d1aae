import type { WebContents } from 'electron';
import type { ClassPlan } from '../../../bridge/classPlans';
import type { SessionLease } from '../../session';
import type { PlanPage } from '../../services/classPlans/joinPlans';
import { isPlanPage } from '../../services/content/feed/planLinks';
import type { LeavingPages } from '../pages/leavingPages';
import { within } from '../within';

const aborted = 'ERR_ABORTED';
/** A page that waits for something that never comes, such as a script that a firewall swallows, can be used without it. */
const loadedWithinMs = 15_000;

/** Ends once the page is loaded, or as far as it comes in time. */
async function loadInTime(page: WebContents, address: string): Promise<void> {
  let hasCome = false;
  const come = (): void => {
    hasCome = true;
  };
  page.once('did-navigate', come);
  const loading = page.loadURL(address).then(() => true);
  const isThere = await within(loadedWithinMs, loading, () => {
    if (!page.isDestroyed()) page.stop();
    return hasCome;
  }).finally(() => page.off('did-navigate', come));
  if (!isThere) throw new Error('The page did not come in time.');
}

/** simpleclub's page for one run: it may be led anywhere, but scripts run on the pages of the chosen plans only. */
export function planPageOf(
  page: WebContents,
  plans: readonly ClassPlan[],
  lease: Pick<SessionLease, 'assertCurrent'>,
  leavingPages: Pick<LeavingPages, 'lead'>,
): PlanPage {
  const url = (): string => (page.isDestroyed() ? '' : page.getURL());
  return {
    url,
    load: async (address) => {
      lease.assertCurrent();
      if (page.isDestroyed()) throw new Error('The view has ended.');
      await leavingPages
        .lead(page, () => loadInTime(page, address))
        .catch((failure: unknown) => {
          // The page itself has led on, which ends a load too.
          if (!(failure instanceof Error && 'code' in failure && failure.code === aborted)) throw failure;
        });
    },
    run: async (script) => {
      lease.assertCurrent();
      // A script would wait for the page that is on its way, and then run there, wherever that is.
      const isThere =
        !page.isDestroyed() && !page.isLoadingMainFrame() && plans.some(({ id }) => isPlanPage(url(), id));
      if (!isThere) throw new Error('Not a selected plan page.');
      return page.executeJavaScript(script) as Promise<unknown>;
    },
  };
}
