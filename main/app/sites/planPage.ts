import type { WebContents } from 'electron';
import type { ClassPlan } from '../../../bridge/classPlans';
import type { SessionLease } from '../../session';
import type { PlanPage } from '../../services/classPlans/joinPlans';
import { isPlanPage } from '../../services/content/feed/planLinks';
import type { LeavingPages } from '../pages/leavingPages';

const aborted = 'ERR_ABORTED';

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
        .lead(page, () => page.loadURL(address))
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
