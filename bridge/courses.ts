import type { FolderStep } from './navigation';

/** What an object of the platform is. */
export const objectTypes = [
  'crs',
  'grp',
  'fold',
  'file',
  'tst',
  'webr',
  'lm',
  'sahs',
  'exc',
  'glo',
  /** A meeting of a course, with its date. */
  'sess',
  /** A room of the virtual classroom, reached through a web link. */
  '3dspace',
] as const;
export type ObjectType = (typeof objectTypes)[number];

/** A course or group that the trainee belongs to. */
export interface DashboardCourse {
  /** The ref id; empty where the platform's link names none. */
  readonly id: string;
  readonly title: string;
  /** What its icon says that it is. */
  readonly type?: 'crs' | 'grp';
  /** A favourite that holds nothing, such as a file: it cannot be opened as a course can. */
  readonly isLeaf?: true;
  readonly description?: string;
  readonly iliasUrl: string;
  readonly iconUrl?: string;
  readonly instructors: readonly string[];
  readonly isFavorite: boolean;
}

/** One object in a course, group or folder. */
export interface RepositoryItem {
  /** The ref id; "gen_" and a number where the page names none. */
  readonly id: string;
  /** The ref id of the course, group or folder that lists it. */
  readonly parentId: string;
  readonly type: ObjectType;
  readonly title: string;
  readonly description?: string;
  readonly url: string;
  /** The platform shows the object but does not open it yet. */
  readonly locked?: true;
  /** Only for files. */
  readonly downloadUrl?: string;
  /** The page itself offered the download. */
  readonly downloadAdvertised: boolean;
  /** As the platform shows it: "1,2 MB". */
  readonly fileSizeHuman?: string;
  readonly fileSizeBytes?: number;
  /** The file's extension, in lower case and without its point. */
  readonly mimeType?: string;
  /** "12.03.2023 10:15" in German time, or the day alone. */
  readonly updatedAt?: string;
}

export interface ContainerContents {
  /** In the platform's order. */
  readonly items: readonly RepositoryItem[];
  readonly capabilities: {
    /** The members can be listed. */
    readonly members: boolean;
  };
}

/** The courses, groups and folders inside each one that was ever listed, by its ref id. */
export type CourseTree = Readonly<Record<string, readonly FolderStep[]>>;
