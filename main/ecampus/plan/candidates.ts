import type { CurriculumCandidate } from '../../../bridge/plan';
import type { RepositoryItem } from '../../../bridge/courses';
import { parseWrittenDate } from '../berlin';
import { pdfDownloadLink } from '../courses/repositoryLink';
import { namesPlan } from './planWords';
import type { SearchFolder } from './searchFolders';

const scores = { name: 30, description: 20, context: 10 } as const;

export interface FoundCandidate {
  readonly candidate: CurriculumCandidate;
  /** Where the platform sends the file. */
  readonly link: string;
}

/** The kind of a file; undefined where nothing tells it: a title such as "Plan 01.2026" ends in no extension. */
const kindOf = ({ mimeType }: RepositoryItem): string | undefined =>
  mimeType !== undefined && /[a-z]/i.test(mimeType) ? mimeType : undefined;

/** The file as a possible plan; nothing where it is none, or cannot be had. */
export function candidateOf(
  item: RepositoryItem,
  { branch, path }: Pick<SearchFolder, 'branch' | 'path'>,
  { courseId, origin }: { readonly courseId: string; readonly origin: string },
): FoundCandidate | undefined {
  const { description = '', downloadUrl: link, fileSizeHuman: size, id, title, type, updatedAt } = item;
  const kind = kindOf(item);
  const isPdf = kind?.includes('pdf') === true || /\.pdf$/i.test(title);
  if (type !== 'file' || (kind !== undefined && !isPdf)) return undefined;
  if (link === undefined || !pdfDownloadLink(link, origin, id)) return undefined;
  const found = { name: namesPlan(title), description: namesPlan(description), context: branch !== undefined };
  const hints = (['name', 'description', 'context'] as const).filter((hint) => found[hint]);
  const candidate: CurriculumCandidate = {
    id,
    courseId,
    title: title.slice(0, 240),
    path,
    ...(updatedAt === undefined ? {} : { updatedAt }),
    ...(size === undefined ? {} : { size }),
    format: isPdf ? 'pdf' : 'unknown',
    hints,
    score: hints.reduce((sum, hint) => sum + scores[hint], 0),
  };
  return { candidate, link };
}

const dayOf = ({ updatedAt = '' }: CurriculumCandidate): string => parseWrittenDate(updatedAt, '')?.date ?? '';

/** The likeliest first; of equal ones the newest. */
export const ranked = (found: readonly FoundCandidate[]): readonly FoundCandidate[] =>
  [...found].sort(
    ({ candidate: one }, { candidate: other }) =>
      other.score - one.score || dayOf(other).localeCompare(dayOf(one)) || one.title.localeCompare(other.title, 'de'),
  );
