import type { WebContents } from 'electron';
import type { CourseChoice } from '../../bridge/plan';
import type { PlanRequests } from '../../bridge/requests/plan';
import { AppError } from '../errors';
import type { AccountSchedules } from '../services/plan/accountSchedules';
import type { CourseSetup, PreviewOwner } from '../services/plan/courseSetup';
import type { LocalPdf } from '../services/plan/localPdf';
import { readFirstRunState } from '../services/plan/readPlan';
import { usedBefore } from '../services/plan/usedBefore';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import type { SessionLease } from '../session';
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
}

type Answered = Omit<PlanRequests, 'discoverCurricula'>;

/** A preview belongs to the sign-in that asked for it. */
const ownerOf = (account: string, { generation, workspace }: SessionLease): PreviewOwner => ({
  account,
  scope: `${workspace}:${generation}`,
});

export function planAnswers(
  { assertWorkspace, handleAccount }: Pick<RequestWrappers, 'assertWorkspace' | 'handleAccount'>,
  { accountName, hasDisplayName, pickPdf, readPdf, schedules, setup, workspace }: Options,
): AnswersOf<Answered> {
  /** The window names a course only by its id, and only one that the account has. */
  async function setupCourse(account: string, courseId: unknown): Promise<CourseChoice> {
    const { plans, state } = await setup.info(account, false);
    const known = [...plans.map(({ course }) => course), state.course].find((course) => course?.id === courseId);
    if (known) return known;
    assertRefId(courseId);
    throw new AppError('forbidden', 'The course was not listed for this account.');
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
      const course = state.course && (await setupCourse(account, state.course.id));
      return setup.saveState(account, { ...state, course }, () => assertWorkspace(lease));
    }),
    createLocalSetupCourse: handleAccount((account, lease, _event, name) => {
      assertInput(typeof name === 'string', 'A course name is required.');
      return setup.createLocalCourse(account, name, () => assertWorkspace(lease));
    }),
    prepareCurriculum: handleAccount(async (account, lease, { sender }, courseId, candidateId) => {
      const course = await setupCourse(account, courseId);
      if (candidateId !== null) {
        assertRefId(candidateId);
        throw new AppError('forbidden', 'This document was not advertised for the selected course.');
      }
      const place = await pickPdf(sender);
      if (place === undefined) return null;
      // The dialog may have been open for long.
      assertWorkspace(lease);
      const { bytes, name: fileName } = await readPdf(place);
      const owner = ownerOf(account, lease);
      const source = { kind: 'local', fileName, documentTitle: fileName, courseId: course.id, path: [] } as const;
      lease.signal.addEventListener('abort', () => setup.discardScope(owner.scope), { once: true });
      const name = (await accountName(lease)) ?? 'zUdirav';
      return setup.prepare({ ...owner, accountName: name, course, source, bytes }, () => lease.assertCurrent());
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
      const { id } = await setupCourse(account, courseId);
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
