import type { DashboardCourse, ObjectType, RepositoryItem } from '../../../bridge/courses';

/** An item as a folder's page lists it. */
export const itemOf = (
  id: string,
  type: ObjectType,
  title: string,
  more: Partial<RepositoryItem> = {},
): RepositoryItem => ({
  id,
  parentId: '1',
  type,
  title,
  url: `https://zudirav.test/${id}`,
  downloadAdvertised: false,
  ...more,
});

export const courseOf = (id: string, title: string, more: Partial<DashboardCourse> = {}): DashboardCourse => ({
  id,
  title,
  iliasUrl: `https://zudirav.test/${id}`,
  type: 'crs',
  instructors: [],
  isFavorite: false,
  ...more,
});
