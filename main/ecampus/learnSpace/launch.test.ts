import { afterEach, expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { learnSpaceGateway } from '../../../dev/servers/life/learnSpace';
import { launch3DSpace } from './launch';

const servers = await serversForTests();
const { world } = servers;
const client = await signedInClient(servers, 'azeidler');
const { refId } = world.repository.titled('Tutorengebäude');
afterEach(() => void Object.assign(world.learnSpace, learnSpaceGateway()));

test('the way is followed to the program, however the gateway hands over', async () => {
  for (const [handsOver, via] of [
    ['header', 'header'],
    ['meta', 'meta'],
    ['script', 'body'],
    ['quoted', 'body'],
  ] as const) {
    world.learnSpace.handsOver = handsOver;
    const launch = await launch3DSpace(client, refId);
    expect(launch.launchUrl).toBe('ls3d://start?backend=s17.learnspace.test&room=tutor&token=ST-4711-geheim');
    expect(launch).toMatchObject({ backend: 's17.learnspace.test', requiresClientSideSso: false });
    expect(launch.chain.map((hop) => hop.via)).toEqual(['header', 'header', via]);
  }
  world.learnSpace.credential = false;
  expect(await launch3DSpace(client, refId)).toMatchObject({ requiresClientSideSso: true });
});

test('a way that leads nowhere good ends it, and no message holds a ticket', async () => {
  const failures: string[] = [];
  const tryIt = async () => failures.push(await launch3DSpace(client, refId).then(() => 'started', String));
  for (const endsAt of ['http', 'nowhere'] as const) {
    world.learnSpace.endsAt = endsAt;
    await tryIt();
  }
  world.learnSpace.detours = 20;
  const before = servers.arrivals.length;
  await tryIt();
  expect(servers.arrivals.length - before).toBe(8);
  servers.faults.status('step=1', 500);
  await tryIt();
  servers.faults.clear();
  expect(failures).toEqual([
    expect.stringContaining('unsupported redirect target: http://learnspace.test/enter'),
    expect.stringContaining(
      'did not resolve to a DazadUrere 3R launch link. Chain: 302 https://zudirav.test/ilias.php -> ',
    ),
    expect.stringContaining('did not resolve'),
    expect.stringContaining('HTTP 500'),
  ]);
  expect(failures.join()).not.toMatch(/geheim|ticket/);
});

test('a gateway that goes on sending without end does not keep anybody waiting', async () => {
  const endless = () =>
    new ReadableStream({
      pull: async (stream) => {
        await new Promise((resolve) => setTimeout(resolve, 20));
        stream.enqueue(new TextEncoder().encode('…'));
      },
    });
  const answer = () => new Response(endless(), { headers: { 'Content-Type': 'text/html' } });
  servers.faults.add('learnspace.test', { kind: 'answer', answer });
  await expect(launch3DSpace(client, refId, 500)).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  servers.faults.clear();
});
