/*
 * Checks Ed25519 signatures over update and policy documents and holds a downloaded installer
 * against what was signed. A document goes through readSigned, which gives its payload bytes back
 * only once the signature fits, and only then are those bytes parsed as JSON.
 * verifyDownloadedUpdate runs the whole path for an installer: one plain file name, the fetched
 * signature, the signed app, version and name, and last the size and SHA-512 of the file. Refusals
 * are thrown as UpdateSignatureError with a reason, while a badly formed key or a file that cannot
 * be read fails with its own error.
 */
import { createHash, createPublicKey, verify, type KeyObject } from 'node:crypto';
import { createReadStream } from 'node:fs';
import path from 'node:path';
import { errorDetail } from '../../errors';

/** A public key of the build, which signs the maker's files. */
export interface UpdateKey {
  readonly id: string;
  /** The raw Ed25519 key in base64. */
  readonly publicKey: string;
}

/** The build's keys, as its settings name them. */
export const updateKeysOf = (keys: Readonly<Record<string, string>>): readonly UpdateKey[] =>
  Object.entries(keys).map(([id, publicKey]) => ({ id, publicKey }));

/**
 * 'mismatch' covers a release that is not one plain installer as well as a good signature for
 * something else; 'unavailable' is kept for a signature that could not be fetched.
 */
export type SignatureRefusal = 'no-keys' | 'malformed' | 'unknown-key' | 'bad-signature' | 'unavailable' | 'mismatch';

export class UpdateSignatureError extends Error {
  override readonly name = 'UpdateSignatureError';
  constructor(
    readonly reason: SignatureRefusal,
    message: string,
  ) {
    super(message);
  }
}

type Label = 'update' | 'policy';
type Format = 'tovilo-update-signature/1' | 'tovilo-policy-signature/1';

export interface SignedUpdate {
  readonly app: string;
  readonly version: string;
  readonly file: string;
  readonly size: number;
  readonly sha512: string;
}

// What stands before the raw key in an Ed25519 SubjectPublicKeyInfo (RFC 8410).
const ed25519Prefix = Buffer.from('302a300506032b6570032100', 'hex');
/**
 * The name starts with a letter or digit and holds no slash, so it cannot point to another folder.
 * 'setup-2.8.0.exe' passes; '../a.exe' and 'setup.EXE' do not.
 */
const installerName = /^[A-Za-z0-9][A-Za-z0-9._-]{0,127}\.exe$/;

const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export function publicKeyOf({ id, publicKey }: UpdateKey): KeyObject {
  const raw = Buffer.from(publicKey, 'base64');
  // Buffer.from skips characters that are not base64 instead of failing, so the bytes are encoded
  // again and compared with the text. 32 bytes must read as 44 characters, the last one '='.
  if (!/^[a-z0-9][a-z0-9-]{0,39}$/.test(id) || raw.length !== 32 || raw.toString('base64') !== publicKey) {
    throw new TypeError(`Update key "${id}" is not a raw Ed25519 public key in base64.`);
  }
  // createPublicKey is given a DER structure here, not the bare key, so the fixed prefix goes
  // before the 32 raw bytes.
  return createPublicKey({ key: Buffer.concat([ed25519Prefix, raw]), format: 'der', type: 'spki' });
}

/** The bytes only when the text is their one form. */
function fromBase64Url(text: string): Buffer | undefined {
  const bytes = Buffer.from(text, 'base64url');
  // Decoding drops unused last bits: 'QQ' and 'QR' both give the byte 'A', but only 'QQ' comes
  // back from encoding and is accepted.
  return bytes.toString('base64url') === text ? bytes : undefined;
}

/** The payload of a signed document, once its signature is known to be one of the build's keys. */
export function readSigned(document: unknown, format: Format, keys: readonly UpdateKey[], label: Label): Buffer {
  if (keys.length === 0) {
    throw new UpdateSignatureError('no-keys', `This build knows no key, so it trusts no ${label}.`);
  }
  if (
    !isRecord(document) ||
    document['format'] !== format ||
    typeof document['keyId'] !== 'string' ||
    typeof document['payload'] !== 'string' ||
    typeof document['signature'] !== 'string'
  ) {
    throw new UpdateSignatureError('malformed', `The ${label} signature file is not one of this format.`);
  }
  // The id stands outside the signed bytes and only picks the key; naming another known key ends
  // in 'bad-signature'.
  const keyId = document['keyId'];
  const key = keys.find(({ id }) => id === keyId);
  if (!key) throw new UpdateSignatureError('unknown-key', `The ${label} is signed with an unknown key "${keyId}".`);
  const payload = fromBase64Url(document['payload']);
  const signature = fromBase64Url(document['signature']);
  // An empty text decodes to an empty buffer, which is not undefined, so it passes here and is
  // left to the signature check.
  if (!payload || !signature) {
    throw new UpdateSignatureError('malformed', `The ${label} signature file is not valid base64url.`);
  }
  // The format is signed too, so a policy can never pass for an update.
  if (!verify(null, Buffer.concat([Buffer.from(`${format}\n`), payload]), publicKeyOf(key), signature)) {
    throw new UpdateSignatureError('bad-signature', `The ${label} signature is not valid.`);
  }
  return payload;
}

/**
 * Only the signature and the JSON syntax are checked here; the shape of the value is left to the
 * caller, hence unknown.
 */
export function readPolicySignature(document: unknown, keys: readonly UpdateKey[]): unknown {
  const payload = readSigned(document, 'tovilo-policy-signature/1', keys, 'policy');
  try {
    return JSON.parse(payload.toString('utf8'));
  } catch {
    throw new UpdateSignatureError('malformed', 'The policy signature carries no JSON.');
  }
}

export function readUpdateSignature(document: unknown, keys: readonly UpdateKey[]): SignedUpdate {
  const payload = readSigned(document, 'tovilo-update-signature/1', keys, 'update');
  try {
    return checkUpdate(JSON.parse(payload.toString('utf8')));
  } catch {
    throw new UpdateSignatureError('malformed', 'The signed payload is not one of this format.');
  }
}

/**
 * Builds a new object from the five checked fields, so anything else in the payload is dropped.
 * Its plain error is turned into 'malformed' by readUpdateSignature, like a JSON syntax error.
 */
function checkUpdate(value: unknown): SignedUpdate {
  if (isRecord(value)) {
    const { app, file, sha512, size, version } = value;
    if (
      typeof app === 'string' &&
      typeof version === 'string' &&
      typeof file === 'string' &&
      installerName.test(file) &&
      typeof size === 'number' &&
      Number.isSafeInteger(size) &&
      size > 0 &&
      typeof sha512 === 'string' &&
      Buffer.from(sha512, 'base64').length === 64
    ) {
      return { app, version, file, size, sha512 };
    }
  }
  throw new Error('Not a signed update of this format.');
}

export async function digestFile(file: string): Promise<{ readonly size: number; readonly sha512: string }> {
  const hash = createHash('sha512');
  let size = 0;
  // Read in chunks, so that a large installer need not fit in memory; the size counts the very
  // bytes that were hashed.
  for await (const chunk of createReadStream(file) as AsyncIterable<Buffer>) {
    hash.update(chunk);
    size += chunk.length;
  }
  return { size, sha512: hash.digest('base64') };
}

export interface DownloadedRelease {
  /** The application's id. */
  readonly app: string;
  readonly version: string;
  /** The installers as the update feed lists them. */
  readonly files: readonly string[];
  /** Where the updater put what it downloaded. */
  readonly paths: readonly string[];
}

interface VerifyOptions {
  readonly keys: readonly UpdateKey[];
  /** The update feed's address, with its last slash. */
  readonly feed: string;
  readonly fetchSignature: (address: string) => Promise<unknown>;
}

/** Nothing is installed that this does not answer for. */
export async function verifyDownloadedUpdate(
  release: DownloadedRelease,
  { feed, fetchSignature, keys }: VerifyOptions,
): Promise<SignedUpdate> {
  if (keys.length === 0) {
    throw new UpdateSignatureError('no-keys', 'This build knows no update key, so it installs no update.');
  }
  // An empty list leaves the first name undefined, and a second entry lands in the rest; both are
  // refused below.
  const [file, ...moreFiles] = release.files;
  const [downloaded, ...morePaths] = release.paths;
  if (!file || !downloaded || moreFiles.length > 0 || morePaths.length > 0 || !installerName.test(file)) {
    throw new UpdateSignatureError('mismatch', 'The update is not exactly one installer of a plain file name.');
  }
  // The signature lies beside the installer: a feed ending in 'tovilo/' and the file 'setup.exe'
  // give 'tovilo/setup.exe.sig', which is why the feed needs its last slash.
  const document = await fetchSignature(`${feed}${encodeURIComponent(file)}.sig`).catch((failure: unknown) => {
    const name = failure instanceof Error ? `${failure.name}: ` : '';
    throw new UpdateSignatureError(
      'unavailable',
      `The update signature could not be loaded: ${name}${errorDetail(failure)}`,
    );
  });
  const signed = readUpdateSignature(document, keys);
  // The signature of another release is valid in itself, so what it names must also be what the
  // updater offers.
  if (signed.app !== release.app || signed.version !== release.version || signed.file !== file) {
    throw new UpdateSignatureError(
      'mismatch',
      `The signature is for ${signed.app} ${signed.version} (${signed.file}), not ${release.app} ${release.version} (${file}).`,
    );
  }
  // The digests are compared as text, so the signed one must be written as digest('base64') writes
  // it, with its padding.
  const { sha512, size } = await digestFile(path.resolve(downloaded));
  if (size !== signed.size || sha512 !== signed.sha512) {
    throw new UpdateSignatureError('mismatch', 'The downloaded installer is not the signed one.');
  }
  return signed;
}
