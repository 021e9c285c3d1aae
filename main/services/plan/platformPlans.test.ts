/*
 * Fetches plan documents from test servers and checks the source and bytes that come back, and
 * what is refused. The servers start once and both tests use the same course in their repository,
 * so what one test adds it has to take out again.
 */
import { expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { fetchPlanDocument } from './platformPlans';
import { largestPdf } from './schedulePdf';

const servers = await serversForTests();
const { repository } = servers.world;
const { refId: course } = repository.titled('FISI 25-A');
/**
 * The controller is not kept, so this signal never aborts.
 */
const { signal } = new AbortController();

test('a document comes with the place where it lay, and only one that the search proposes', async () => {
  const client = await signedInClient(servers);
  const { file, refId: id } = repository.titled('Kursablaufplan');
  const document = await fetchPlanDocument(client, signal, course, id);
  expect(document.source).toEqual({
    kind: 'ecampus',
    fileName: 'Kursablaufplan_FISI_25-A.pdf',
    documentTitle: 'Kursablaufplan',
    courseId: course,
    path: ['FISI 25-A', 'Organisation'],
    referenceId: id,
    updatedAt: expect.stringMatching(/^\d{2}\.\d{2}\.\d{4}/) as string,
  });
  expect(Buffer.from(document.bytes).equals(file?.data ?? Buffer.of())).toBe(true);
  // The search does not propose this id for the course, so even a signed-in client is refused.
  await expect(fetchPlanDocument(client, signal, course, '12')).rejects.toMatchObject({ code: 'forbidden' });
});

test('a document that is too large is refused', async () => {
  // One byte over the limit, the smallest size that has to fail.
  const file = { name: 'Stundenplan.pdf', mediaType: 'application/pdf', data: new Uint8Array(largestPdf + 1) };
  const { refId } = repository.add({ kind: 'file', title: 'Stundenplan', file }, course);
  try {
    const fetching = fetchPlanDocument(await signedInClient(servers), signal, course, refId);
    await expect(fetching).rejects.toMatchObject({ reason: 'schedule-too-large' });
  } finally {
    // Runs even when the expectation fails, so the extra plan does not stay in the course that the
    // other test searches.
    repository.remove(refId);
  }
});
