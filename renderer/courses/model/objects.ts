import type { DashboardCourse, ObjectType, RepositoryItem } from '../../../bridge/courses';
import type { FolderStep } from '../../../bridge/navigation';
import type { TextKey } from '../../../texts';
import type { IconName } from '../../kit/icons';
import { buildingOf, isLearnSpace } from './learnSpace';

export type ContainerType = FolderStep['type'];
export type Container = RepositoryItem & { readonly type: ContainerType };

export const isContainerType = (type: string): type is ContainerType =>
  type === 'crs' || type === 'grp' || type === 'fold';

/** Courses, groups and folders: what opens as a level of its own. */
export const isContainer = (item: RepositoryItem): item is Container => isContainerType(item.type);

/** Only what has a ref id can be opened. */
export const isRefId = (id: string): boolean => /^\d+$/.test(id);

/** The platform's page gave the object no ref id, or does not open it yet. */
export const isClosed = ({ id, locked }: Pick<RepositoryItem, 'id' | 'locked'>): boolean =>
  !isRefId(id) || locked === true;

export const stepOf = ({ id, title, type }: Container): FolderStep => ({ refId: id, title, type });

interface ObjectLook {
  readonly icon: IconName;
  readonly label: TextKey;
}

const looks: Readonly<Record<ObjectType, ObjectLook>> = {
  crs: { icon: 'book', label: 'courses.types.course' },
  grp: { icon: 'users', label: 'courses.types.group' },
  fold: { icon: 'folder', label: 'courses.types.folder' },
  file: { icon: 'file', label: 'courses.types.file' },
  tst: { icon: 'exam', label: 'courses.types.test' },
  lm: { icon: 'layers', label: 'courses.types.module' },
  sahs: { icon: 'monitorPlay', label: 'courses.types.module' },
  exc: { icon: 'filePen', label: 'courses.types.exercise' },
  sess: { icon: 'calendar', label: 'courses.types.session' },
  glo: { icon: 'glossary', label: 'courses.types.glossary' },
  webr: { icon: 'link', label: 'courses.types.link' },
  '3dspace': { icon: 'school', label: 'courses.types.learnspace' },
};

export const lookOfType = (type: ObjectType): ObjectLook => looks[type];

/** A web link into the virtual classroom looks like the room that it leads to. */
export function lookOf(item: RepositoryItem): ObjectLook {
  if (!isLearnSpace(item)) return looks[item.type];
  const room = looks['3dspace'];
  return { ...room, icon: buildingOf(item)?.icon ?? room.icon };
}

/** What a course on the dashboard is; the platform may list folders there too. */
export const courseType = ({ type }: Pick<DashboardCourse, 'type'>): ContainerType => type ?? 'fold';

export const stepOfCourse = (course: DashboardCourse): FolderStep => ({
  refId: course.id,
  title: course.title,
  type: courseType(course),
});

const subjects: readonly (readonly [words: RegExp, icon: IconName])[] = [
  [/datenbank|database|\bsql\b/i, 'database'],
  [/netzwerk|network|ethernet|tcp\/ip/i, 'network'],
  [/hardware|embedded|mikrocontroller|arduino/i, 'circuit'],
  [/programmier|programming|softwareentwicklung|javascript|python/i, 'code'],
];

/** The icon of what a course is about, where its words tell. */
export const contentIcon = (text: string, fallback: IconName): IconName =>
  subjects.find(([words]) => words.test(text))?.[1] ?? fallback;
