import { expect, test } from 'vitest';
import { pngOf } from '../../../dev/files/png';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { redirect } from '../../../dev/servers/html';
import { networkQuestions } from '../../../dev/servers/life/examQuestions';
import type { Question } from '../../../dev/servers/life/exams';
import { fetchExamImage } from './examImage';

const servers = await serversForTests();

const picture = (body: Uint8Array<ArrayBuffer> | string, type?: string): Response =>
  new Response(body, type === undefined ? {} : { headers: { 'Content-Type': type } });
const answerWith = (answer: () => Response): void =>
  servers.faults.add('plan.png', { kind: 'answer', answer: () => answer() });
const png = new Uint8Array(pngOf(2, 2));

test('a picture of the platform comes as a data address', async () => {
  answerWith(() => picture(png, 'Image/PNG; charset=binary'));
  const client = await signedInClient(servers);
  expect(await fetchExamImage(client, '/data/plan.png')).toBe(
    `data:image/png;base64,${Buffer.from(png).toString('base64')}`,
  );
});

test.each<readonly [string, () => Response, string, string]>([
  ['a redirect', () => redirect('/other.png'), 'ecampus-unavailable', 'HTTP 302'],
  ['another type', () => picture('<svg/>', 'image/svg+xml'), 'unknown', 'received image/svg+xml.'],
  ['no type', () => picture(png), 'unknown', 'received an unknown type.'],
  ['bytes of another type', () => picture(png, 'image/gif'), 'unknown', 'invalid raster data'],
  ['too much', () => picture(new Uint8Array(5 * 1024 * 1024 + 1), 'image/png'), 'ecampus-unavailable', ''],
])('%s is refused', async (_, answer, code, message) => {
  answerWith(answer);
  const client = await signedInClient(servers);
  await expect(fetchExamImage(client, 'data/plan.png')).rejects.toMatchObject({
    code,
    message: expect.stringContaining(message) as string,
  });
  expect(client.getSession()?.status).toBe('authenticated');
});

test('the sign that stands for a picture nobody may see is no picture', async () => {
  const { exams } = servers.world;
  const test = exams.add('1', { questions: [{ ...networkQuestions[0], picture: 'plan.png' } as Question] });
  const client = await signedInClient(servers);
  const fetching = () => fetchExamImage(client, '/data/zuz50/mobs/plan.png?il_wac_token=1');
  expect(await fetching()).toMatch(/^data:image\/png/);
  test.offline = true;
  await expect(fetching()).rejects.toMatchObject({ code: 'forbidden' });
});

test('other hosts are not asked, and a redirect to the sign-in ends the session', async () => {
  const client = await signedInClient(servers);
  servers.arrivals.length = 0;
  for (const address of [
    'https://elsewhere.test/plan.png',
    '//elsewhere.test/plan.png',
    'http://[',
    'file:///plan.png',
  ])
    await expect(fetchExamImage(client, address)).rejects.toMatchObject({ code: 'forbidden' });
  expect(servers.arrivals).toEqual([]);
  servers.world.signIns.endAll();
  await expect(fetchExamImage(client, '/data/plan.png')).rejects.toMatchObject({ code: 'session-expired' });
});
