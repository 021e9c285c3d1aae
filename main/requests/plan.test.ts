import { mkdtemp, rm, truncate, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { IpcMainInvokeEvent } from 'electron';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { ClassSchedule, CurriculumSearch, FirstRunState, ScheduleInfo } from '../../bridge/plan';
import { IliasClient } from '../ecampus/client';
import { CourseSetup } from '../services/plan/courseSetup';
import { readLocalPdf } from '../services/plan/localPdf';
import type { PlanDocument } from '../services/plan/platformPlans';
import { readCourseSetupData } from '../services/plan/readPlan';
import { StoredAsText } from '../services/plan/storedAsText.fixture';
import { emptyAccountRecord, type AccountRecord } from '../services/workspace/accountRecord';
import { SessionManager } from '../session';
import { planAnswers } from './plan';
import { RequestWrappers } from './wrappers';

vi.mock('electron', () => ({}));

const schedule: ClassSchedule = {
  entries: [{ from: '2025-03-03', to: '2025-03-14', code: 'A', title: 'Erstes', kind: 'module' }],
};
const origin = 'https://platform.test';
type Answered = ReturnType<typeof planAnswers>;

/** What the search on the platform answers. */
const listed: CurriculumSearch = {
  courses: [{ id: '12', title: 'Klasse\u00851', description: 'Pläne' }],
  candidates: [],
  complete: true,
  issues: [],
  pages: 0,
  checkedAt: '2025-03-03T08:00:00.000Z',
  scope: 'courses',
};
const discoverCurricula = vi.fn(() => Promise.resolve(listed));
const fetchPlanDocument = vi.fn((_client: IliasClient, _signal: AbortSignal, courseId: string, id: string) =>
  Promise.resolve<PlanDocument>({
    bytes: new Uint8Array(4),
    source: { kind: 'ecampus', fileName: 'Plan.pdf', documentTitle: 'Plan', courseId, path: [], referenceId: id },
  }),
);

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-plan-'));
});
afterAll(() => rm(folder, { recursive: true, force: true }));

/** What is known of the account from before. */
interface Known {
  readonly earlier?: ScheduleInfo | null;
  readonly named?: boolean;
  readonly record?: AccountRecord;
}

/** The plan's requests of someone who is signed in. */
async function signedIn({ earlier = null, named = false, record = emptyAccountRecord }: Known = {}) {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: () => '7' });
  const client = new IliasClient({ baseUrl: origin });
  const signIn = () => sessions.signIn(() => Promise.resolve(client));
  await signIn();
  const setup = new CourseSetup({
    file: new StoredAsText(readCourseSetupData),
    earlierPlan: () => Promise.resolve(earlier),
    readPdf: () => Promise.resolve({ schedule, warnings: [] }),
  });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: () => Promise.resolve('7'),
    log: () => undefined,
  });
  const pickPdf = vi.fn<() => Promise<string | undefined>>(() => Promise.resolve(undefined));
  const answers = planAnswers(wrappers, {
    setup,
    schedules: { get: () => Promise.resolve({ plan: earlier, earlierPlanHidden: !earlier }) },
    workspace: { loaded: () => Promise.resolve(record) },
    accountName: () => Promise.resolve(undefined),
    hasDisplayName: () => Promise.resolve(named),
    pickPdf,
    readPdf: readLocalPdf,
    platform: () => Promise.resolve({ discoverCurricula, fetchPlanDocument }),
  });
  const event = { senderFrame: { url: 'file:///app/index.html' } } as IpcMainInvokeEvent;
  const ask = (name: keyof Answered, ...args: unknown[]) => answers[name].listener(name)(event, ...args);
  const data = async <Data>(...asked: Parameters<typeof ask>): Promise<Data> => {
    const answer = await ask(...asked);
    if (!answer.ok) throw new Error(answer.error);
    return answer.data as Data;
  };
  const chosen = async (name: string, bytes = 4) => {
    const place = path.join(folder, name);
    await writeFile(place, '%PDF');
    await truncate(place, bytes);
    pickPdf.mockResolvedValueOnce(place);
  };
  const ownCourse = async () => (await data<FirstRunState>('createLocalSetupCourse', 'Mein Kurs')).course?.id ?? '';
  return { ask, chosen, client, data, ownCourse, pickPdf, sessions, signIn };
}

const token = '0'.repeat(36);
const unknownCourse = 'The course was not listed for this account.';

test.each<readonly [keyof Answered, readonly unknown[], string]>([
  ['saveFirstRun', [{}], 'Invalid setup state.'],
  ['createLocalSetupCourse', [7], 'A course name is required.'],
  ['prepareCurriculum', ['local-x', null], 'refId must be a numeric ILIAS ref_id.'],
  ['discoverCurricula', ['x'], 'refId must be a numeric ILIAS ref_id.'],
  ['discoverCurricula', ['12', 'yes'], 'Invalid discovery mode.'],
  ['prepareCurriculum', ['13', null], unknownCourse],
  ['prepareCurriculum', ['12', '../plan'], 'refId must be a numeric ILIAS ref_id.'],
  ['activateCurriculum', ['13'], unknownCourse],
  ['curriculumPdf', ['../plan'], 'Invalid curriculum preview.'],
  ['cancelCurriculum', [token], 'This curriculum preview is no longer available.'],
  ['confirmCurriculum', [token, 'yes', true], 'Import confirmation is required.'],
  ['importSchedule', [], 'Open Profile & Connections to review and confirm the curriculum before importing.'],
])('%s refuses %j', async (name, args, error) => {
  const { ask } = await signedIn();
  expect(await ask(name, ...args)).toMatchObject({ ok: false, error });
});

test('a plan comes from a chosen PDF, and only for a course that the account has', async () => {
  const { ask, chosen, data, ownCourse } = await signedIn();
  const courseId = await ownCourse();
  expect(await ask('prepareCurriculum', courseId, null)).toEqual({ ok: true, data: null });
  await chosen('Plan.pdf');
  const preview = await data<{ token: string }>('prepareCurriculum', courseId, null);
  expect(preview).toMatchObject({
    accountName: 'zUdirav',
    source: { kind: 'local', fileName: 'Plan.pdf', documentTitle: 'Plan.pdf', courseId, path: [] },
  });
  expect(await data('getSchedule')).toEqual({ plan: null, earlierPlanHidden: true });
  await data('confirmCurriculum', preview.token, false, false);
  expect(await data('getSchedule')).toMatchObject({ plan: { schedule }, earlierPlanHidden: false });

  const state = { status: 'completed', step: 'done', theme: 'dark', language: 'en', ai: true, notifications: true };
  const renamed = { ...state, course: { id: courseId, title: 'Von der Seite' } };
  expect(await data('saveFirstRun', renamed)).toEqual({ ...state, course: { id: courseId, title: 'Mein Kurs' } });
});

test('a course of the platform is known by the name that it has there, and from then on without the platform', async () => {
  const { ask, client, data, sessions } = await signedIn();
  const state = { status: 'started', step: 'course', theme: 'dark', language: 'de', ai: false, notifications: false };
  const course = { id: '12', title: 'Klasse1' };
  expect(await data('saveFirstRun', { ...state, course: { id: '12', title: 'Von der Seite' } })).toEqual({
    ...state,
    course,
  });
  expect(await data('prepareCurriculum', '12', '34')).toMatchObject({ course, source: { referenceId: '34' } });
  sessions.expire(client);
  expect(await data('saveFirstRun', { ...state, course })).toEqual({ ...state, course });
  expect(await ask('prepareCurriculum', '12', '34')).toMatchObject({ code: 'session-expired' });
  expect(await ask('discoverCurricula')).toMatchObject({ code: 'session-expired' });
});

test('a file that is too large is not read, and one that is gone names no folder', async () => {
  const { ask, chosen, ownCourse, pickPdf } = await signedIn();
  const courseId = await ownCourse();
  await chosen('Groß.pdf', 10 * 1024 * 1024 + 1);
  expect(await ask('prepareCurriculum', courseId, null)).toMatchObject({ reason: 'schedule-too-large' });
  pickPdf.mockResolvedValueOnce(path.join(folder, 'weg.pdf'));
  const gone = await ask('prepareCurriculum', courseId, null);
  expect(gone).toEqual({ ok: false, code: 'invalid-input', error: 'The selected PDF could not be read.' });
});

test('a preview ends with its sign-in', async () => {
  const { ask, chosen, client, data, ownCourse, sessions, signIn } = await signedIn();
  const courseId = await ownCourse();
  await chosen('Plan.pdf');
  const preview = await data<{ token: string }>('prepareCurriculum', courseId, null);
  sessions.expire(client);
  const gone = { ok: false, error: 'This curriculum preview is no longer available.' };
  expect(await ask('confirmCurriculum', preview.token, true, true)).toMatchObject(gone);
  await signIn();
  expect(await ask('confirmCurriculum', preview.token, true, true)).toMatchObject(gone);
  expect(await data('getSchedule')).toMatchObject({ plan: null });
});

test('who has used the app before the setup came is no newcomer', async () => {
  const before = async (known: Known) =>
    (await (await signedIn(known)).data<{ existingUser: boolean }>('getFirstRun')).existingUser;
  expect(await before({})).toBe(false);
  expect(await before({ earlier: { schedule, fileName: 'a.pdf', importedAt: '2024-01-01' } })).toBe(true);
  expect(await before({ named: true })).toBe(true);
  const { daily } = emptyAccountRecord;
  expect(await before({ record: { ...emptyAccountRecord, daily: { ...daily, digest: false } } })).toBe(true);
  expect(await before({ record: { ...emptyAccountRecord, onboarding: { state: 'completed', at: 1 } } })).toBe(true);
});
