import { generateKeyPairSync, sign } from 'node:crypto';
import { expect, startApp, test } from './app';
import { keepHome } from './home';

const policyFile = '/tovilo/version-policy.sig.json';

/** A policy that somebody else signed, in the name of the maker's key. */
function forged(keyId: string): Response {
  const format = 'tovilo-policy-signature/1';
  const payload = Buffer.from(JSON.stringify({ schema: 1, minimumVersion: '99.0.0' }));
  const signature = sign(
    null,
    Buffer.concat([Buffer.from(`${format}\n`), payload]),
    generateKeyPairSync('ed25519').privateKey,
  );
  return Response.json({
    format,
    keyId,
    payload: payload.toString('base64url'),
    signature: signature.toString('base64url'),
  });
}

test('a version that is too old may not sign in, also when nobody can be asked any more', async () => {
  await using kept = await keepHome();
  const { servers } = kept;
  servers.world.updates.minimumVersion = '99.0.0';
  const first = await startApp(kept);
  await expect(first.page.getByText('Mindestens Version 99.0.0 erforderlich.')).toBeVisible();
  expect(await first.page.evaluate(() => window.api.login())).toMatchObject({ ok: false, code: 'update-required' });
  await first.close();

  servers.faults.add(policyFile, { kind: 'break-off' }, 99);
  const second = await startApp(kept);
  await expect(second.page.getByText('Mindestens Version 99.0.0 erforderlich.')).toBeVisible();
  await second.close();
});

test('a policy that is forged or cannot be had keeps nobody out', async () => {
  for (const fault of [
    { kind: 'break-off' } as const,
    { kind: 'answer', answer: () => forged('primary-2026-10') } as const,
  ]) {
    await using kept = await keepHome();
    kept.servers.faults.add(policyFile, fault, 99);
    const { close, page } = await startApp(kept);
    await expect
      .poll(() => page.evaluate(() => window.api.getVersionPolicy()))
      .toEqual({ ok: true, data: { status: 'allowed' } });
    await close();
  }
});
