import type { ReactNode, Ref } from 'react';
import type { DashboardCourse } from '../../../bridge/courses';
import { PageHeader } from '../../kit/PageHeader';
import { useTexts } from '../../kit/texts/texts';
import type { Path } from '../model/screenState';
import type { CourseReadings } from '../useCourseReadings';
import styles from './CourseHead.module.css';
import { KmCrumbs, type Crumb } from './KmCrumbs';

type Sources = Pick<CourseReadings, 'contentsOf'> & { readonly courses: readonly DashboardCourse[] };

/** What the platform says about a level, where the level above it was read. */
function descriptionOf(path: Path, { courses, contentsOf }: Sources): string | undefined {
  const above = path.at(-2);
  const listed = above ? contentsOf(above.refId)?.items : courses;
  return listed?.find(({ id }) => id === path.at(-1)?.refId)?.description;
}

interface CourseHeadProps extends Sources {
  readonly path: Path;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly actions: ReactNode;
  /** The details lie over the page. */
  readonly inert: boolean;
  readonly onOpen: (path: Path) => void;
  /** What changes how the list looks. */
  readonly children: ReactNode;
}

/** The head of the page: the way here, the level's name, and what can be done with it. */
export function CourseHead({ path, headingRef, actions, inert, onOpen, children, ...sources }: CourseHeadProps) {
  const t = useTexts();
  const crumbs: readonly Crumb[] = [
    { key: 'home', label: t('nav.myCourses'), onSelect: () => onOpen([]) },
    ...path.map(({ refId, title }, at) => ({
      key: refId,
      label: title,
      ...(at < path.length - 1 && { onSelect: () => onOpen(path.slice(0, at + 1)) }),
    })),
  ];
  return (
    <div className={styles.head} inert={inert}>
      {path.length > 0 && <KmCrumbs crumbs={crumbs} />}
      <PageHeader
        headingRef={headingRef}
        title={path.at(-1)?.title ?? t('nav.myCourses')}
        summary={path.length > 0 ? descriptionOf(path, sources) : t('courses.km.rootSubtitle')}
        actions={actions}
      />
      {children}
    </div>
  );
}
