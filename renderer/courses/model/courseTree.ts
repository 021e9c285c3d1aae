import type { ContainerContents, CourseTree, DashboardCourse } from '../../../bridge/courses';
import type { FolderStep } from '../../../bridge/navigation';
import { isContainer, isRefId, stepOf, stepOfCourse } from './objects';

/** A level as the one above lists it. */
interface ListedLevel extends FolderStep {
  /** The platform shows it, but does not open it yet. */
  readonly locked?: boolean | undefined;
}

export interface CourseTreeNode extends ListedLevel {
  /** From the course down to this node. */
  readonly path: readonly FolderStep[];
  readonly isClass: boolean;
  /**
   * Missing when the level was never opened; empty when it holds no folders. They are made when someone looks: courses
   * that list each other would fill the memory.
   */
  readonly children: readonly CourseTreeNode[] | undefined;
  /** New files here and in all levels below. */
  readonly newFiles: number;
}

interface Known {
  readonly courses: readonly DashboardCourse[];
  /** What this window has listed. */
  readonly listed: (refId: string) => ContainerContents | undefined;
  /** What earlier visits have listed. */
  readonly stored: CourseTree;
  readonly classRefId: string | null;
  readonly newFilesBelow: ReadonlyMap<string, number>;
}

/** All that is known of the courses and the folders below them, the class's own first. */
export function buildCourseTree({
  courses,
  listed,
  stored,
  classRefId,
  newFilesBelow,
}: Known): readonly CourseTreeNode[] {
  const childrenOf = (refId: string): readonly ListedLevel[] | undefined => {
    const levels = listed(refId)?.items.filter(isContainer);
    const known = levels?.map((item) => ({ ...stepOf(item), locked: item.locked })) ?? stored[refId];
    return known?.filter((step) => isRefId(step.refId));
  };

  const nodeOf = ({ locked, ...step }: ListedLevel, above: readonly FolderStep[]): CourseTreeNode => {
    const { refId, title, type } = step;
    const path = [...above, { refId, title, type }];
    // A link that leads back up would never end.
    const find = () =>
      childrenOf(refId)
        ?.filter((child) => path.every((level) => level.refId !== child.refId))
        .map((child) => nodeOf(child, path));
    let found: { readonly children: readonly CourseTreeNode[] | undefined } | undefined;
    return {
      refId,
      title,
      type,
      path,
      locked,
      isClass: refId === classRefId,
      newFiles: newFilesBelow.get(refId) ?? 0,
      get children() {
        found ??= { children: find() };
        return found.children;
      },
    };
  };

  const roots = courses.filter(({ id }) => isRefId(id)).map((course) => nodeOf(stepOfCourse(course), []));
  return [...roots.filter(({ isClass }) => isClass), ...roots.filter(({ isClass }) => !isClass)];
}

/** What a node itself says is new: an open one leaves to its children what lies in them. */
export const ownNewFiles = ({ newFiles, children = [] }: CourseTreeNode, open: boolean): number =>
  open ? Math.max(0, newFiles - children.reduce((total, child) => total + child.newFiles, 0)) : newFiles;
