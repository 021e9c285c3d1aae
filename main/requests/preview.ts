/*
 * Answers two requests about previews of course materials. A preview is first checked against the
 * session lease and the listed item, then handed to the preview service together with a way to
 * fetch the file. Cancelling shares nothing with it but the operation id, and so gets by without a
 * lease.
 */
import type { CoursesRequests } from '../../bridge/requests/courses';
import { clientOf } from '../session';
import type { IliasClient } from '../ecampus/client';
import type { FetchMaterial, MaterialPreviews } from '../services/preview/materialPreviews';
import { assertInput, assertOperationId, listedItem } from './guards';
import { assertGeneration, type AnswersOf, type RequestWrappers } from './wrappers';

interface Options {
  readonly previews: Pick<MaterialPreviews, 'preview' | 'cancel'>;
  /** Fetches a file of the platform into memory, up to a limit. */
  readonly fetchFile: (
    client: IliasClient,
    url: string,
    options: Parameters<FetchMaterial>[0],
  ) => ReturnType<FetchMaterial>;
}

type Answered = Pick<CoursesRequests, 'previewMaterial' | 'cancelPreview'>;

export const previewAnswers = (
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  { previews, fetchFile }: Options,
): AnswersOf<Answered> => ({
  previewMaterial: handleSession((lease, _event, refId, operationId, generation) => {
    assertGeneration(lease, generation);
    const item = listedItem(lease, refId);
    assertOperationId(operationId);
    const client = clientOf(lease);
    // Held in a constant so that the check below rules out undefined inside the later callback as
    // well.
    const { type, downloadUrl } = item;
    assertInput(
      type === 'file' && downloadUrl !== undefined && client.isEcampusUrl(downloadUrl),
      `"${item.title}" has no preview.`,
    );
    // The service supplies the fetch options; client and address are bound here, after the check
    // that the address belongs to the platform.
    return previews.preview(lease, item, operationId, (options) => fetchFile(client, downloadUrl, options));
  }),
  cancelPreview: handle((_event, operationId) => {
    previews.cancel(operationId);
    return null;
  }),
});
