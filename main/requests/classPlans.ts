import type { WebContents } from 'electron';
import type { PlanJoinProgress } from '../../bridge/classPlans';
import type { ClassPlansRequests } from '../../bridge/requests/classPlans';
import type { LeavingPages } from '../app/pages/leavingPages';
import type { EmbeddedViews } from '../app/sites/embeddedViews';
import { planPageOf } from '../app/sites/planPage';
import type { PlanVeil } from '../app/sites/planVeil';
import { AppError } from '../errors';
import type { CurrentJoin } from '../services/classPlans/currentJoin';
import { joinPlans } from '../services/classPlans/joinPlans';
import { selectedPlanIds, selectPlans } from '../services/classPlans/planChoice';
import type { PlanLinksReader } from '../services/content/planLinksReader';
import type { SessionLease, SessionManager } from '../session';
import type { MainTexts } from '../texts';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: Pick<SessionManager, 'lease'>;
  /** Whether the class of this sign-in is offered plans. */
  readonly feedOffered: (lease: SessionLease) => Promise<boolean>;
  readonly planLinks: () => Promise<Pick<PlanLinksReader, 'read'>>;
  readonly views: Pick<EmbeddedViews, 'pageOf'>;
  readonly leavingPages: Pick<LeavingPages, 'lead'>;
  readonly veil: PlanVeil;
  readonly joining: CurrentJoin;
  readonly texts: Pick<MainTexts, 't'>;
  readonly tell: (progress: PlanJoinProgress) => void;
}

export function classPlansAnswers(
  { handle }: Pick<RequestWrappers, 'handle'>,
  { sessions, feedOffered, planLinks, views, leavingPages, veil, joining, texts, tell }: Options,
): AnswersOf<ClassPlansRequests> {
  /** A sign-in whose class is offered plans. */
  async function offeredLease(refusal: string): Promise<SessionLease> {
    const lease = sessions.lease();
    const isOffered = lease.status !== 'signed-out' && (await feedOffered(lease));
    lease.assertCurrent();
    if (!isOffered) throw new AppError('forbidden', refusal);
    return lease;
  }

  async function join(lease: SessionLease, page: WebContents, ids: readonly string[], signal: AbortSignal) {
    const { file, problem } = await (await planLinks()).read(signal);
    lease.assertCurrent();
    if (!file) return { plans: [], stopped: problem === 'missing' ? null : 'list-unread' } as const;
    const plans = selectPlans(file.plans, ids);
    veil.showPlanVeil();
    const result = await joinPlans(planPageOf(page, plans, lease, leavingPages), plans, {
      signal,
      onProgress: (progress) => {
        if (!lease.isCurrent()) return;
        const { index, total, title } = progress;
        veil.tellPlanVeil(texts.t('classPlans.progress', { index: index + 1, total, title }));
        tell(progress);
      },
    });
    lease.assertCurrent();
    return result;
  }

  return {
    listClassPlans: handle(async () => {
      const lease = await offeredLease('The learning plans are not offered to this class.');
      const { file, problem } = await (await planLinks()).read(lease.signal);
      lease.assertCurrent();
      const isCurrent = problem === null || problem === 'missing';
      return {
        plans: (file?.plans ?? []).map(({ id, title }) => ({ id, title })),
        state: isCurrent ? 'ready' : file ? 'stale' : 'unavailable',
      };
    }),
    joinClassPlans: handle(async (_event, chosen) => {
      const ids = selectedPlanIds(chosen);
      const lease = await offeredLease('The learning plans are for a student of the class they are published for.');
      const page = views.pageOf('simpleclub');
      if (!page) throw new AppError('not-found', 'simpleclub is not open.');
      const signal = joining.begin();
      assertInput(signal !== undefined, 'The plans are being joined already.');
      lease.signal.addEventListener('abort', joining.stop);
      try {
        return await join(lease, page, ids, signal);
      } finally {
        joining.end();
        lease.signal.removeEventListener('abort', joining.stop);
        veil.hidePlanVeil();
      }
    }),
    stopClassPlans: handle(() => {
      joining.stop();
      return null;
    }),
  };
}
