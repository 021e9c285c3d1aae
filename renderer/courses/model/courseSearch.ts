import type { DashboardCourse } from '../../../bridge/courses';

/** A course is found when each word of the query stands somewhere in its title, description or teachers. */
export function findCourses(courses: readonly DashboardCourse[], query: string): readonly DashboardCourse[] {
  const terms = query.toLocaleLowerCase().split(/\s+/).filter(Boolean);
  if (terms.length === 0) return courses;
  return courses.filter(({ title, description = '', instructors }) => {
    const text = [title, description, ...instructors].join(' ').toLocaleLowerCase();
    return terms.every((term) => text.includes(term));
  });
}
