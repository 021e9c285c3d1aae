import type { CoursesRequests } from '../../bridge/requests/courses';
import { clientOf, type SessionManager } from '../session';
import { courseLevel, courseTree } from '../services/workspace/byFeature/courses';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { assertRefId } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: Pick<SessionManager, 'lease'>;
  readonly workspace: WorkspaceData;
}

/** The platform's side of it loads with the first request. */
const loadContents = () => import('../ecampus/courses/contents');
const loadDashboard = () => import('../ecampus/courses/dashboard');

type Answered = Pick<CoursesRequests, 'getDashboard' | 'getContents' | 'getCourseTree'>;

export const coursesAnswers = (
  { handle, handleSession, assertWorkspace }: Pick<RequestWrappers, 'handle' | 'handleSession' | 'assertWorkspace'>,
  { sessions, workspace }: Options,
): AnswersOf<Answered> => ({
  getDashboard: handleSession(async (lease) => (await loadDashboard()).getCourses(clientOf(lease))),
  getContents: handleSession(async (lease, _event, refId) => {
    assertRefId(refId);
    const { getContainerContents } = await loadContents();
    const contents = await getContainerContents(clientOf(lease), refId);
    // What the window may open, download or preview later is what it has been shown here.
    lease.grant(contents.items);
    courseLevel(workspace, lease, refId, contents.items);
    return contents;
  }),
  getCourseTree: handle(async () => {
    const lease = sessions.lease();
    const tree = await courseTree(workspace, lease);
    assertWorkspace(lease);
    return tree;
  }),
});
