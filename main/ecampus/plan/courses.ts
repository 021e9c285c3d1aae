import type { DashboardCourse } from '../../../bridge/courses';
import type { SearchableCourse } from '../../../bridge/plan';
import { isCourseOrGroup } from '../courses/dashboard';
import { repositoryLink } from '../courses/repositoryLink';
import { displayTitle } from '../values';

export const mostCourses = 30;

/** A course or group of the person, with the link that its page on the platform has. */
export interface ListedCourse {
  readonly course: SearchableCourse;
  readonly link: string;
}

/** In one line: a title with anything else between its words could not be saved. */
const plainTitle = (title: string): string => displayTitle(title.replace(/\p{Cc}/gu, ' ')).slice(0, 200);

/**
 * The courses and groups in which a plan can be looked for. There may be favourites of other kinds beside them, such as the
 * folder in which the plan lies.
 */
export function searchableCourses(listed: readonly DashboardCourse[], origin: string): readonly ListedCourse[] {
  const courses = new Map<string, DashboardCourse>();
  for (const course of listed.filter(isCourseOrGroup)) {
    const { id, iliasUrl } = course;
    if (/^\d{1,12}$/.test(id) && !courses.has(id) && repositoryLink(iliasUrl, origin, id)) courses.set(id, course);
  }
  const all = [...courses.values()];
  // The class is a group, and the platform lists groups last: among many courses it would not be offered.
  const ordered =
    all.length > mostCourses
      ? [...all].sort((one, other) => Number(other.type === 'grp') - Number(one.type === 'grp'))
      : all;
  return ordered.map(({ id, title, description, iliasUrl: link }) => ({
    course: { id, title: plainTitle(title), ...(description ? { description: description.slice(0, 400) } : {}) },
    link,
  }));
}
