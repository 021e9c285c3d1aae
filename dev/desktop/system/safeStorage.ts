/*
 * Encrypts and decrypts texts with AES-256-GCM under a key from a file in the user data folder. A
 * result carries everything but the key: mark, nonce, tag, then the encrypted text, and decrypting
 * cuts it at the same places. Both directions get the key from one function, which throws before
 * the app is ready or when the settings have no secrets.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import type { SafeStorage as Official } from 'electron';
import { app } from '../app/app';
import { settings } from '../settings';
import type { PartOf } from '../partOf';

const method = 'aes-256-gcm';
const mark = Buffer.from('v10');
const nonceLength = 12;
const tagLength = 16;

/** A key that only this user can read; a real system keeps it in its keyring. */
function readKey(): Buffer {
  if (!settings.secrets || !app.isReady()) throw new Error('Encryption is not available.');
  const file = path.join(app.getPath('userData'), 'Chromium', 'secret-key');
  if (existsSync(file)) return readFileSync(file);
  // Made once and read back by later calls; if the file is lost, nothing encrypted before can be
  // decrypted.
  const key = randomBytes(32);
  mkdirSync(path.dirname(file), { recursive: true });
  writeFileSync(file, key, { mode: 0o600 });
  return key;
}

function encrypt(text: string): Buffer {
  const nonce = randomBytes(nonceLength);
  const cipher = createCipheriv(method, readKey(), nonce);
  const encrypted = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
  // The tag exists only after final(), so this line can't move up.
  return Buffer.concat([mark, nonce, cipher.getAuthTag(), encrypted]);
}

function decrypt(encrypted: Buffer): string {
  // 3 + 12 = 15: the tag takes bytes 15 to 30, and the text begins at 31.
  const start = mark.length + nonceLength;
  if (!encrypted.subarray(0, mark.length).equals(mark)) throw new Error('Error while decrypting the ciphertext.');
  const decipher = createDecipheriv(method, readKey(), encrypted.subarray(mark.length, start));
  decipher.setAuthTag(encrypted.subarray(start, start + tagLength));
  return decipher.update(encrypted.subarray(start + tagLength), undefined, 'utf8') + decipher.final('utf8');
}

export const safeStorage: PartOf<Official> = {
  isAsyncEncryptionAvailable: () => Promise.resolve(settings.secrets && app.isReady()),
  getSelectedStorageBackend: () => {
    if (!app.isReady()) return 'unknown';
    return settings.secrets ? 'gnome_libsecret' : 'basic_text';
  },
  // Run inside then, a throw becomes a rejection.
  encryptStringAsync: (text) => Promise.resolve(text).then(encrypt),
  decryptStringAsync: (encrypted) =>
    Promise.resolve(encrypted)
      .then(decrypt)
      .then((result) => ({ result, shouldReEncrypt: false })),
};
