import type { ExamRecord } from '../../../bridge/exams';
import { parseRepositoryContents } from '../courses/folderPage';
import type { Page } from '../page';
import { parseExamTitle } from './examTitle';
import { pageTitle } from '../questions/pageRules';

interface ExamListing {
  /** The folder's own title. */
  readonly title?: string;
  readonly exams: readonly ExamRecord[];
  /** The ref ids of those that are shown, but not to be opened now. */
  readonly closed: ReadonlySet<string>;
}

/** The tests among the things in a folder. */
export function parseExamListing(page: Page, folderRefId: string, origin: string): ExamListing {
  const folderTitle = pageTitle(page);
  const tests = parseRepositoryContents(page, origin, folderRefId).filter(
    ({ type, id }) => type === 'tst' && /^\d+$/.test(id),
  );
  return {
    ...(folderTitle ? { title: folderTitle } : {}),
    exams: tests.map(({ id, title, description, url, locked }) => ({
      refId: id,
      title,
      ...parseExamTitle(title),
      ...(description ? { description } : {}),
      folderRefId,
      ...(folderTitle ? { folderTitle } : {}),
      // A closed test has no link; the permanent one leads to it once it is open.
      infoUrl: locked ? `${origin}/goto.php?target=tst_${id}` : url,
      status: 'unknown',
    })),
    closed: new Set(tests.flatMap(({ id, locked }) => (locked ? [id] : []))),
  };
}
