import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import type { SafeStorage as Official } from 'electron';
import { app } from '../app/app';
import { settings } from '../settings';

const method = 'aes-256-gcm';
const mark = Buffer.from('v10');
const nonceLength = 12;
const tagLength = 16;

/** Encrypts with a key that only this user can read; a real system keeps it in its keyring. */
class SafeStorage implements Omit<Official, 'setUsePlainTextEncryption'> {
  isEncryptionAvailable(): boolean {
    return settings.secrets && app.isReady();
  }

  async isAsyncEncryptionAvailable(): Promise<boolean> {
    await app.whenReady();
    return settings.secrets;
  }

  getSelectedStorageBackend(): ReturnType<Official['getSelectedStorageBackend']> {
    if (!app.isReady()) return 'unknown';
    return settings.secrets ? 'gnome_libsecret' : 'basic_text';
  }

  encryptString(text: string): Buffer {
    const nonce = randomBytes(nonceLength);
    const cipher = createCipheriv(method, this.#key(), nonce);
    const encrypted = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
    return Buffer.concat([mark, nonce, cipher.getAuthTag(), encrypted]);
  }

  decryptString(encrypted: Buffer): string {
    const start = mark.length + nonceLength;
    if (!encrypted.subarray(0, mark.length).equals(mark))
      throw new Error('Error while decrypting the ciphertext provided to safeStorage.decryptString.');
    const decipher = createDecipheriv(method, this.#key(), encrypted.subarray(mark.length, start));
    decipher.setAuthTag(encrypted.subarray(start, start + tagLength));
    return decipher.update(encrypted.subarray(start + tagLength), undefined, 'utf8') + decipher.final('utf8');
  }

  encryptStringAsync(text: string): Promise<Buffer> {
    return Promise.resolve().then(() => this.encryptString(text));
  }

  decryptStringAsync(encrypted: Buffer): Promise<{ result: string; shouldReEncrypt: boolean }> {
    return Promise.resolve().then(() => ({ result: this.decryptString(encrypted), shouldReEncrypt: false }));
  }

  #key(): Buffer {
    if (!this.isEncryptionAvailable()) throw new Error('Encryption is not available.');
    const file = path.join(app.getPath('userData'), 'Chromium', 'secret-key');
    if (existsSync(file)) return readFileSync(file);
    const key = randomBytes(32);
    mkdirSync(path.dirname(file), { recursive: true });
    writeFileSync(file, key, { mode: 0o600 });
    return key;
  }
}

export const safeStorage = new SafeStorage();
