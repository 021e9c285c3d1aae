import { useEffect, useMemo, useRef } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import { useSnapshots } from '../../workspace/useSnapshots';
import { useTexts } from '../../kit/texts/texts';
import { useIpcResource } from '../../kit/session/useIpcResource';
import { buildCourseTree } from '../model/courseTree';
import { roomsOf } from '../model/learnSpace';
import type { CourseReadings } from '../useCourseReadings';
import type { ItemActions } from '../useItemActions';
import { CourseTree } from './CourseTree';
import type { TreeState } from './TreeItem';

interface TreeColumnProps
  extends TreeState, Pick<CourseReadings, 'courses' | 'contentsOf'>, Pick<ItemActions, 'opening' | 'enterRoom'> {
  readonly classRefId: string | null;
  readonly newFilesBelow: ReadonlyMap<string, number>;
  /** The open level's. */
  readonly items: readonly RepositoryItem[];
}

/** The tree with what is remembered of earlier visits. */
export function TreeColumn(props: TreeColumnProps) {
  const { courses, contentsOf, classRefId, newFilesBelow, items, opening, enterRoom, ...tree } = props;
  const t = useTexts();
  const account = useSnapshots()?.account;
  const { result, reload } = useIpcResource(() => window.api.getCourseTree());
  const remembers = account !== null && account !== undefined;
  const remembered = useRef(remembers);
  useEffect(() => {
    if (remembers && !remembered.current) reload();
    remembered.current = remembers;
  }, [remembers, reload]);

  const stored = result?.ok ? result.data : undefined;
  const nodes = useMemo(
    () =>
      buildCourseTree({
        courses: courses?.data ?? [],
        listed: contentsOf,
        stored: stored ?? {},
        classRefId,
        newFilesBelow,
      }),
    [courses?.data, contentsOf, stored, classRefId, newFilesBelow],
  );
  const places = enterRoom ? roomsOf(items, account?.classPage?.buildings ?? {}) : [];
  const rooms = places.map(({ building, refId }) => {
    const name = t(building.name);
    return {
      key: building.key,
      name,
      icon: building.icon,
      busy: opening === refId,
      onEnter: () => enterRoom?.(refId, name),
    };
  });
  return <CourseTree {...tree} nodes={nodes} reading={courses?.asking ?? true} rooms={rooms} />;
}
