import { createPublicKey, sign, type KeyObject } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import {
  digestFile,
  readPolicySignature,
  readUpdateSignature,
  type SignedUpdate,
  type UpdateKey,
} from '../../main/app/updates/signedFiles';

interface SigningKey {
  readonly id: string;
  readonly privateKey: KeyObject;
}

export type SignatureFormat = 'tovilo-update-signature/1' | 'tovilo-policy-signature/1';

/** Wraps a payload in a signature of its own kind, so that it passes for no other. */
export function signedDocument(format: SignatureFormat, payload: unknown, { id, privateKey }: SigningKey) {
  const bytes = Buffer.from(JSON.stringify(payload));
  const signature = sign(null, Buffer.concat([Buffer.from(`${format}\n`), bytes]), privateKey);
  return { format, keyId: id, payload: bytes.toString('base64url'), signature: signature.toString('base64url') };
}

function idOf(privateKey: KeyObject, keys: readonly UpdateKey[]): string {
  const { x = '' } = createPublicKey(privateKey).export({ format: 'jwk' });
  const key = keys.find(({ publicKey }) => publicKey === Buffer.from(x, 'base64url').toString('base64'));
  if (!key) throw new Error('No build trusts this key: its public half is not among the updateKeys.');
  return key.id;
}

interface Options {
  readonly privateKey: KeyObject;
  /** What the installed apps trust. */
  readonly keys: readonly UpdateKey[];
  readonly version: string;
}

/** Signs an installer or a version policy; answers the file that goes beside it on the update server. */
export async function signFile(file: string, { keys, privateKey, version }: Options) {
  const key = { id: idOf(privateKey, keys), privateKey };
  if (file.endsWith('.json')) {
    const policy: unknown = JSON.parse(await readFile(file, 'utf8'));
    const document = signedDocument('tovilo-policy-signature/1', policy, key);
    readPolicySignature(document, keys);
    return { name: file.replace(/\.json$/, '.sig.json'), document };
  }
  const update: SignedUpdate = {
    app: 'de.tovilo.desktop',
    version,
    file: path.basename(file),
    ...(await digestFile(file)),
  };
  const document = signedDocument('tovilo-update-signature/1', update, key);
  // Better refused here than by every installed app.
  readUpdateSignature(document, keys);
  return { name: `${file}.sig`, document };
}
