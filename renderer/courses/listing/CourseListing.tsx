/*
 * Searches the courses and draws what is left as two grids of tiles, the favourites under a
 * caption and the others below. The query is deferred, findCourses narrows the list by it, and
 * tileOf makes the data of a tile from each course that remains. A grid without tiles is left out,
 * while a query that is not blank brings up Hits even when nothing was found.
 */
import { useDeferredValue, type RefObject } from 'react';
import type { DashboardCourse } from '../../../bridge/courses';
import { useTexts } from '../../kit/texts/texts';
import { findCourses } from '../model/courseSearch';
import { contentIcon, courseType, isRefId, lookOfType, stepOfCourse } from '../model/objects';
import type { Path } from '../model/screenState';
import { folderMeta } from '../model/summaries';
import type { CourseReadings } from '../useCourseReadings';
import { Caption } from './Caption';
import { Hits } from './Hits';
import { TileGrid, type FolderTile } from './TileGrid';
import { useFocusLeft } from './useFocusLeft';

interface CourseListingProps extends Pick<CourseReadings, 'contentsOf'> {
  readonly courses: readonly DashboardCourse[];
  readonly query: string;
  readonly classRefId: string | null;
  readonly newFilesBelow: ReadonlyMap<string, number>;
  readonly onOpen: (path: Path) => void;
  readonly onResetSearch: () => void;
  readonly searchRef: RefObject<HTMLInputElement | null>;
}

/** The trainee's courses and groups, the favourites first. */
export function CourseListing(props: CourseListingProps) {
  const { courses, classRefId, newFilesBelow, contentsOf, onOpen, onResetSearch } = props;
  const t = useTexts();
  // React may hold the former text here while the field already shows the new one, so typing does
  // not wait for the tiles. The count, the text in Hits and the tiles all read this value; with
  // props.query in one of them they could disagree for a moment.
  const query = useDeferredValue(props.query);
  useFocusLeft(props.searchRef);
  const found = findCourses(courses, query);

  const tileOf = (course: DashboardCourse): FolderTile => {
    const { id, title, description, instructors } = course;
    const look = lookOfType(courseType(course));
    const isClass = id === classRefId;
    // A course that the map does not hold counts as 0 and is not marked as new.
    const newFiles = newFilesBelow.get(id) ?? 0;
    // Without a description the first instructor stands in for it, but only in this line; the
    // tile's own description stays as it came.
    const meta = folderMeta(
      { description: description || instructors[0], typeLabel: t(look.label), contents: contentsOf(id), newFiles },
      t,
    );
    return {
      folderId: id,
      title,
      description,
      meta: isClass ? `${t('courses.yourClass')} · ${meta}` : meta,
      isNew: newFiles > 0,
      icon: isClass ? 'users' : contentIcon(`${title} ${description ?? ''}`, look.icon),
      disabled: !isRefId(id),
      onOpen: () => onOpen([stepOfCourse(course)]),
    };
  };

  const favorites = found.filter(({ isFavorite }) => isFavorite);
  const others = found.filter(({ isFavorite }) => !isFavorite);
  return (
    <>
      {query.trim() !== '' && (
        <Hits count={found.length} scope={t('nav.myCourses')} query={query} onReset={onResetSearch} />
      )}
      {favorites.length > 0 && (
        <section>
          <Caption title={t('courses.favorites')} count={favorites.length} />
          <TileGrid label={t('courses.favorites')} folderKey="favorites" tiles={favorites.map(tileOf)} />
        </section>
      )}
      {others.length > 0 && <TileGrid label={t('nav.myCourses')} folderKey="others" tiles={others.map(tileOf)} />}
    </>
  );
}
