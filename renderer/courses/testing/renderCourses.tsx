import { vi } from 'vitest';
import type { Api, IpcResult } from '../../../bridge';
import type { ContainerContents, DashboardCourse, RepositoryItem } from '../../../bridge/courses';
import type { AttentionEntry, WorkspaceSnapshots } from '../../../bridge/workspace';
import type { OpenRequests } from '../../workspace/openRequests';
import { SnapshotsContext } from '../../workspace/useSnapshots';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { ClassContext, type ClassData } from '../../workspace/useClassData';
import { CoursesView } from '../CoursesView';

const nothing = () => undefined;

const classData: ClassData = {
  notices: null,
  classRefId: null,
  readAt: null,
  reload: nothing,
  lookAgain: nothing,
  readMissing: nothing,
  feedback: null,
  noteFeedback: nothing,
  checkFeedback: nothing,
};

export const holding = (...items: readonly RepositoryItem[]): IpcResult<ContainerContents> => ({
  ok: true,
  data: { items, capabilities: { members: false } },
});

interface World {
  readonly courses: readonly DashboardCourse[];
  readonly contents: (refId: string) => IpcResult<ContainerContents> | Promise<IpcResult<ContainerContents>>;
  /** What else the main process answers. */
  readonly api?: Partial<Api>;
}

interface Shown {
  readonly openRequest?: OpenRequests['courses'];
  readonly attention?: readonly AttentionEntry[];
  readonly materials?: Partial<WorkspaceSnapshots['materials']>;
  /** How often somebody has signed in again. */
  readonly resumes?: number;
}

/** Draws the courses as they stand in the workspace; `show` draws them again after something changed there. */
export function renderCourses({ courses, contents, api }: World) {
  const getContents = vi.fn(async (refId: string) => contents(refId));
  const markTargetSeen = vi.fn(() => Promise.resolve({ ok: true, data: null } as const));
  const view = ({ openRequest = null, attention = [], materials }: Shown = {}) => (
    <ClassContext value={classData}>
      <SnapshotsContext value={{ account: { attention }, materials } as unknown as WorkspaceSnapshots}>
        <div style={{ height: 600 }}>
          <CoursesView
            active
            openRequest={openRequest}
            onDiscuss={nothing}
            onWriteTo={nothing}
            onWriteToRoles={nothing}
          />
        </div>
      </SnapshotsContext>
    </ClassContext>
  );
  const getDashboard = () => Promise.resolve({ ok: true, data: courses } as const);
  const inWindow = renderInWindow(view(), { api: { getDashboard, getContents, markTargetSeen, ...api } });
  return {
    ...inWindow,
    getContents,
    markTargetSeen,
    show: (shown: Shown) => inWindow.show(view(shown), shown.resumes),
  };
}
