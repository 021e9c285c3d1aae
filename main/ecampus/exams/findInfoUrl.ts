import type { ExamRecord } from '../../../bridge/exams';
import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import type { Page } from '../page';
import { parseExamListing } from './examListing';
import { fetchContainerPage, isRefused } from './findExamFolders';
import { knownExams } from './knownExams';
import { isOwnPage } from './ownPage';

const notShown = (cause?: AppError): AppError =>
  new AppError('ecampus-unavailable', 'zUdirav did not show the folder of the test.', { cause });

/** The test's folder. One that does not open says nothing of the test: the platform may be in trouble for a moment. */
async function readFolder(client: IliasClient, refId: string): Promise<Page> {
  try {
    return await fetchContainerPage(client, refId);
  } catch (failure) {
    throw isRefused(failure) ? notShown(failure) : failure;
  }
}

/**
 * The address of a test's info page as its folder has it now; nothing where the folder offers no way to the test. The
 * exam is remembered with it, so that the next one who opens it need not look.
 */
export async function findInfoUrl(client: IliasClient, exam: ExamRecord): Promise<string | undefined> {
  const { refId, folderRefId } = exam;
  const folder = await readFolder(client, folderRefId);
  const { exams, closed } = parseExamListing(folder, folderRefId, client.baseUrl);
  const listed = exams.find((each) => each.refId === refId);
  if (!listed && !isOwnPage(folder, folderRefId)) throw notShown();
  if (!listed || closed.has(refId)) return undefined;
  const { infoUrl } = listed;
  knownExams(client).take([{ ...exam, infoUrl }]);
  return infoUrl;
}
