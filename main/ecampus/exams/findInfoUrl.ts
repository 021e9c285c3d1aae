import type { ExamRecord } from '../../../bridge/exams';
import { errorCode } from '../../errors';
import type { IliasClient } from '../client';
import type { Page } from '../page';
import { parseExamListing } from './examListing';
import { fetchContainerPage } from './findExamFolders';
import { knownExams } from './knownExams';

/** The test's folder; nothing where it is gone or closed to the trainee. */
async function readFolder(client: IliasClient, refId: string): Promise<Page | undefined> {
  try {
    return await fetchContainerPage(client, refId);
  } catch (failure) {
    if (errorCode(failure) === 'not-found' || errorCode(failure) === 'forbidden') return undefined;
    throw failure;
  }
}

/**
 * The address of a test's info page as its folder has it now; nothing where the folder offers no way to the test. The
 * exam is remembered with it, so that the next one who opens it need not look.
 */
export async function findInfoUrl(client: IliasClient, exam: ExamRecord): Promise<string | undefined> {
  const { refId, folderRefId } = exam;
  const folder = await readFolder(client, folderRefId);
  if (!folder) return undefined;
  const { exams, closed } = parseExamListing(folder, folderRefId, client.baseUrl);
  const listed = exams.find((each) => each.refId === refId);
  if (!listed || closed.has(refId)) return undefined;
  const { infoUrl } = listed;
  knownExams(client).take([{ ...exam, infoUrl }]);
  return infoUrl;
}
