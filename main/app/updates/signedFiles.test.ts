/*
 * Tests the signature checks with two key pairs made afresh for each run, so no private key has to
 * be stored. The helper signed builds signed documents, which the policy tests read directly and
 * the installer test serves as the answer to a fetch. Refusals are compared by their reason, so a
 * document that is refused for the wrong cause fails the test too.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test } from 'vitest';
import {
  digestFile,
  publicKeyOf,
  readPolicySignature,
  readUpdateSignature,
  verifyDownloadedUpdate,
  type UpdateKey,
} from './signedFiles';

const made = ['first', 'second'].map((id) => {
  const { privateKey, publicKey } = generateKeyPairSync('ed25519');
  // The exported form of an Ed25519 public key is 44 bytes long: a fixed header of 12, then the 32
  // of the key itself.
  const raw = publicKey.export({ format: 'der', type: 'spki' }).subarray(-32);
  return { id, privateKey, publicKey: raw.toString('base64') };
});
const keys: readonly UpdateKey[] = made;
const policy = 'tovilo-policy-signature/1';
const update = 'tovilo-update-signature/1';

/**
 * The signature covers the format, a line break and the payload. Changes are applied after
 * signing, so they can make a document disagree with its signature. An unknown key id is signed
 * with the first key but keeps its own name.
 */
function signed(format: string, payload: string, keyId = 'first', changes: Record<string, unknown> = {}) {
  const key = made.find(({ id }) => id === keyId) ?? made[0];
  if (!key) throw new Error('No key.');
  const signature = sign(null, Buffer.from(`${format}\n${payload}`), key.privateKey);
  return {
    format,
    keyId,
    payload: Buffer.from(payload).toString('base64url'),
    signature: signature.toString('base64url'),
    ...changes,
  };
}

test('a policy signed with either of the build’s keys is read', () => {
  expect(readPolicySignature(signed(policy, '{"schema":1}'), keys)).toEqual({ schema: 1 });
  expect(readPolicySignature(signed(policy, '7', 'second'), keys)).toBe(7);
});

// The format is part of what is signed: an update relabelled as a policy fails on its signature,
// while one that names its own format is refused as malformed.
test.each([
  ['a build without keys', signed(policy, '{}'), [], 'no-keys'],
  ['a list', [], keys, 'malformed'],
  ['an unknown key', signed(policy, '{}', 'third'), keys, 'unknown-key'],
  ['the other key’s name', { ...signed(policy, '{}'), keyId: 'second' }, keys, 'bad-signature'],
  ['another payload', { ...signed(policy, '{}'), payload: 'e30K' }, keys, 'bad-signature'],
  ['a padded payload', signed(policy, '{} ', 'first', { payload: 'e30=' }), keys, 'malformed'],
  ['an update in a policy’s clothes', signed(update, '{}', 'first', { format: policy }), keys, 'bad-signature'],
  ['an update', signed(update, '{}'), keys, 'malformed'],
  ['a payload that is no JSON', signed(policy, '{'), keys, 'malformed'],
])('a policy is refused: %s', (_name, document, known, reason) => {
  expect(() => readPolicySignature(document, known)).toThrow(expect.objectContaining({ reason }));
});

test('a key of the build that is none is a fault of the build', () => {
  // This is valid base64, but of 3 bytes instead of 32. The next line has a good key and fails on
  // the capital letter in its id.
  expect(() => publicKeyOf({ id: 'first', publicKey: 'AAAA' })).toThrow(TypeError);
  expect(() => publicKeyOf({ id: 'First', publicKey: made[0]?.publicKey ?? '' })).toThrow(TypeError);
});

test('only the installer that was signed is accepted', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-installer-'));
  const file = path.join(folder, 'downloaded');
  await writeFile(file, 'installer');
  const { sha512, size } = await digestFile(file);
  const payload = { app: 'de.tovilo.desktop', version: '2.8.0', file: 'Tovilo-2.8.0.exe', size, sha512 };
  const release = { app: payload.app, version: payload.version, files: [payload.file], paths: [file] };
  // The first argument changes what the release claims, the second what was signed. Both outcomes
  // become plain values, so a refusal doesn't end the test early.
  const verify = (changes: Partial<typeof release> = {}, given: object = payload) =>
    verifyDownloadedUpdate(
      { ...release, ...changes },
      {
        keys,
        feed: 'https://update.test/tovilo/',
        // One address has a signature; every other rejects, which is how Other.exe comes to be
        // unavailable.
        fetchSignature: (address) =>
          address === 'https://update.test/tovilo/Tovilo-2.8.0.exe.sig'
            ? Promise.resolve(signed(update, JSON.stringify(given)))
            : Promise.reject(new Error('404')),
      },
    ).then(
      () => 'accepted',
      (refusal: unknown) => (refusal as { readonly reason?: string }).reason,
    );
  // The order matches the expected list below. The digest in the other base64 alphabet stands for
  // the same bytes but loses its padding, 86 characters instead of 88, and is still a mismatch.
  const outcomes = [
    await verify(),
    await verify({ version: '2.9.0' }),
    await verify({ files: [payload.file, 'extra.exe'] }),
    await verify({ files: ['../Tovilo-2.8.0.exe'] }),
    await verify({ files: ['Other.exe'] }),
    await verify({}, { ...payload, size: size + 1 }),
    await verify({}, { ...payload, sha512: Buffer.from(sha512, 'base64').toString('base64url') }),
    await verify({}, { ...payload, size: 0 }),
  ];
  // Removed before the comparison, so a failed expectation leaves no folder behind.
  await rm(folder, { recursive: true });
  expect(outcomes).toEqual([
    'accepted',
    'mismatch',
    'mismatch',
    'mismatch',
    'unavailable',
    'mismatch',
    'mismatch',
    'malformed',
  ]);
  // The signature is good here, so the refusal comes from the payload's shape.
  expect(() => readUpdateSignature(signed(update, '[]'), keys)).toThrow(
    'The signed payload is not one of this format.',
  );
});
