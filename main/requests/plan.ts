import type { WebContents } from 'electron';
import type { CourseChoice } from '../../bridge/plan';
import type { PlanRequests } from '../../bridge/requests/plan';
import { withPriority } from '../ecampus/lanes';
import { AppError } from '../errors';
import type { AccountSchedules } from '../services/plan/accountSchedules';
import type { CourseSetup, PreviewOwner } from '../services/plan/courseSetup';
import type { LocalPdf } from '../services/plan/localPdf';
import type { PlanDocument } from '../services/plan/platformPlans';
import type * as platformPlans from '../services/plan/platformPlans';
import { readFirstRunState } from '../services/plan/readPlan';
import { usedBefore } from '../services/plan/usedBefore';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { clientOf, type SessionLease } from '../session';
import { assertInput, assertRefId, curriculumToken } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly setup: CourseSetup;
  readonly schedules: Pick<AccountSchedules, 'get'>;
  readonly workspace: Pick<WorkspaceData, 'loaded'>;
  readonly accountName: (lease: SessionLease) => Promise<string | undefined>;
  /** Whether the person has chosen what to be called. */
  readonly hasDisplayName: (account: string) => Promise<boolean>;
  /** Both are for plans on this computer; nothing is picked when the person closes the dialog. */
  readonly pickPdf: (asking: WebContents) => Promise<string | undefined>;
  readonly readPdf: (place: string) => Promise<LocalPdf>;
  /** The search on the platform, whose code loads when somebody looks for a plan. */
  readonly platform: () => Promise<typeof platformPlans>;
}

/** A preview belongs to the sign-in that asked for it. */
const ownerOf = (account: string, { generation, workspace }: SessionLease): PreviewOwner => ({
  account,
  scope: `${workspace}:${generation}`,
});

export function planAnswers(
  {
    assertWorkspace,
    handleAccount,
    handleSession,
  }: Pick<RequestWrappers, 'assertWorkspace' | 'handleAccount' | 'handleSession'>,
  { accountName, hasDisplayName, pickPdf, platform, readPdf, schedules, setup, workspace }: Options,
): AnswersOf<PlanRequests> {
  /** The window names a course only by its id, and only one that the account has. */
  async function setupCourse(account: string, lease: SessionLease, courseId: unknown): Promise<CourseChoice> {
    const { plans, state } = await setup.info(account, false);
    const known = [...plans.map(({ course }) => course), state.course].find((course) => course?.id === courseId);
    if (known) return known;
    assertRefId(courseId);
    const { discoverCurricula } = await platform();
    const { courses } = await withPriority('interactive', () => discoverCurricula(clientOf(lease), lease.signal));
    lease.assertCurrent();
    const listed = courses.find(({ id }) => id === courseId);
    if (!listed) throw new AppError('forbidden', 'The course was not listed for this account.');
    return { id: listed.id, title: listed.title.replace(/\p{Cc}/gu, '') };
  }

  /** A PDF of this computer, or nothing when the person chooses none. */
  async function localDocument(
    lease: SessionLease,
    asking: WebContents,
    courseId: string,
  ): Promise<PlanDocument | undefined> {
    const place = await pickPdf(asking);
    if (place === undefined) return undefined;
    // The dialog may have been open for long.
    assertWorkspace(lease);
    const { bytes, name: fileName } = await readPdf(place);
    return { bytes, source: { kind: 'local', fileName, documentTitle: fileName, courseId, path: [] } };
  }

  async function platformDocument(lease: SessionLease, courseId: string, id: unknown): Promise<PlanDocument> {
    assertRefId(id);
    lease.assertCurrent();
    const { fetchPlanDocument } = await platform();
    const document = await withPriority('interactive', () =>
      fetchPlanDocument(clientOf(lease), lease.signal, courseId, id),
    );
    lease.assertCurrent();
    return document;
  }

  return {
    getSchedule: handleAccount(async (account) => {
      const plan = await setup.active(account);
      return plan ? { plan, earlierPlanHidden: false } : schedules.get(account);
    }),
    getFirstRun: handleAccount(async (account, lease) => {
      const [record, { plan }, named] = await Promise.all([
        workspace.loaded(lease),
        schedules.get(account),
        hasDisplayName(account),
      ]);
      return setup.info(account, plan !== null || named || usedBefore(record));
    }),
    saveFirstRun: handleAccount(async (account, lease, _event, given) => {
      const state = readFirstRunState(given);
      assertInput(state !== undefined, 'Invalid setup state.');
      const course = state.course && (await setupCourse(account, lease, state.course.id));
      return setup.saveState(account, { ...state, course }, () => assertWorkspace(lease));
    }),
    discoverCurricula: handleSession(async (lease, _event, courseId, extended) => {
      if (courseId !== undefined) assertRefId(courseId);
      assertInput(extended === undefined || typeof extended === 'boolean', 'Invalid discovery mode.');
      const { discoverCurricula } = await platform();
      return discoverCurricula(clientOf(lease), lease.signal, courseId, extended);
    }),
    createLocalSetupCourse: handleAccount((account, lease, _event, name) => {
      assertInput(typeof name === 'string', 'A course name is required.');
      return setup.createLocalCourse(account, name, () => assertWorkspace(lease));
    }),
    prepareCurriculum: handleAccount(async (account, lease, { sender }, courseId, candidateId) => {
      const course = await setupCourse(account, lease, courseId);
      const document = await (candidateId === null
        ? localDocument(lease, sender, course.id)
        : platformDocument(lease, course.id, candidateId));
      if (!document) return null;
      const owner = ownerOf(account, lease);
      lease.signal.addEventListener('abort', () => setup.discardScope(owner.scope), { once: true });
      const name = (await accountName(lease)) ?? 'zUdirav';
      return setup.prepare({ ...owner, accountName: name, course, ...document }, () => lease.assertCurrent());
    }),
    curriculumPdf: handleAccount((account, lease, _event, token) =>
      setup.original(ownerOf(account, lease), curriculumToken(token)),
    ),
    cancelCurriculum: handleAccount((account, lease, _event, token) => {
      setup.cancel(ownerOf(account, lease), curriculumToken(token));
      return null;
    }),
    confirmCurriculum: handleAccount((account, lease, _event, given, replace, warningsRead) => {
      const token = curriculumToken(given);
      assertInput(
        typeof replace === 'boolean' && typeof warningsRead === 'boolean',
        'Import confirmation is required.',
      );
      const approved = { replace, warningsRead };
      return setup.confirm(ownerOf(account, lease), token, approved, () => assertWorkspace(lease));
    }),
    activateCurriculum: handleAccount(async (account, lease, _event, courseId) => {
      const { id } = await setupCourse(account, lease, courseId);
      await setup.activate(account, id, () => assertWorkspace(lease));
      return null;
    }),
    importSchedule: handleAccount((): never => {
      throw new AppError(
        'invalid-input',
        'Open Profile & Connections to review and confirm the curriculum before importing.',
      );
    }),
  };
}
