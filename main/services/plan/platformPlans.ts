import type { CurriculumSearch, CurriculumSource } from '../../../bridge/plan';
import type { IliasClient } from '../../ecampus/client';
import { fetchFile } from '../../ecampus/files/fetchFile';
import { curriculumDiscovery } from '../../ecampus/plan/curriculumDiscovery';
import { AppError } from '../../errors';
import { largestPdf, tooLarge } from './schedulePdf';

export interface PlanDocument {
  readonly source: Omit<CurriculumSource, 'digest'>;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

const plain = (text: string, most: number): string => text.replace(/\p{Cc}/gu, '').slice(0, most);

/** The person's courses, or what could be the plan of one of them. */
export const discoverCurricula = (
  client: IliasClient,
  signal: AbortSignal,
  courseId?: string,
  extended?: boolean,
): Promise<CurriculumSearch> => curriculumDiscovery(client).discover(signal, courseId, extended);

/** Fetches a document that the search has proposed for the course; no other can be had. */
export async function fetchPlanDocument(
  client: IliasClient,
  signal: AbortSignal,
  courseId: string,
  id: string,
): Promise<PlanDocument> {
  const discovery = curriculumDiscovery(client);
  // What it proposed a while ago is forgotten by now.
  if (!discovery.candidate(courseId, id)) await discovery.discover(signal, courseId);
  const candidate = discovery.candidate(courseId, id);
  if (!candidate) throw new AppError('forbidden', 'This document was not advertised for the selected course.');
  const file = await discovery.selectedPdf(courseId, id, (link) =>
    fetchFile(client, link, { maxBytes: largestPdf, signal }),
  );
  if (file.kind !== 'file') throw tooLarge();
  const { path, title, updatedAt } = candidate;
  const name = (file.fileName ?? title).split(/[\\/]/).at(-1) ?? '';
  return {
    source: {
      kind: 'ecampus',
      fileName: plain(name, 240),
      documentTitle: plain(title, 240),
      courseId,
      path: path.map((step) => plain(step, 200)),
      referenceId: id,
      ...(updatedAt === undefined ? {} : { updatedAt }),
    },
    bytes: new Uint8Array(file.data),
  };
}
