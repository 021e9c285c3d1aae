/*
 * Checks that what `signFile` writes is accepted by the code with which the app reads signatures.
 * It makes a fresh key pair and puts small files in a temporary folder. An installer and a version
 * policy go through signing and reading; then a file name with a blank and a key missing from the
 * list must be refused.
 */
import { generateKeyPairSync } from 'node:crypto';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test } from 'vitest';
import { readPolicySignature, verifyDownloadedUpdate } from '../../main/app/updates/signedFiles';
import { signFile } from './signatures';

const { privateKey, publicKey } = generateKeyPairSync('ed25519');
/**
 * The JWK gives the raw public key in base64url, but the list of keys holds plain Base64.
 * `signFile` compares these texts to find the key's id, so the encoding must match exactly.
 */
const { x = '' } = publicKey.export({ format: 'jwk' });
const keys = [{ id: 'release', publicKey: Buffer.from(x, 'base64url').toString('base64') }];

test('what is signed for a release is what an installed app trusts', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-sign-'));
  const [installer, blank, policy] = ['Tovilo-Setup-2.8.0.exe', 'Tovilo Setup.exe', 'version-policy.json'].map((name) =>
    path.join(folder, name),
  ) as [string, string, string];
  try {
    await Promise.all([installer, blank].map((file) => writeFile(file, 'MZ')));
    await writeFile(policy, '{ "schema": 1, "minimumVersion": "2.7.0" }');
    const options = { keys, privateKey, version: '2.8.0' };

    const update = await signFile(installer, options);
    expect(update.name).toBe(`${installer}.sig`);
    const release = {
      app: 'de.tovilo.desktop',
      version: '2.8.0',
      files: [path.basename(installer)],
      paths: [installer],
    };
    const fetchSignature = () => Promise.resolve(update.document);
    await verifyDownloadedUpdate(release, { keys, feed: 'https://update.test/tovilo/', fetchSignature });

    const signed = await signFile(policy, options);
    expect(path.basename(signed.name)).toBe('version-policy.sig.json');
    expect(readPolicySignature(signed.document, keys)).toEqual({ schema: 1, minimumVersion: '2.7.0' });

    // This file was written above, so the refusal does not come from a missing file.
    await expect(signFile(blank, options)).rejects.toThrow();
    const stranger = generateKeyPairSync('ed25519').privateKey;
    await expect(signFile(installer, { ...options, privateKey: stranger })).rejects.toThrow('No build trusts this key');
  } finally {
    await rm(folder, { recursive: true });
  }
});
