import { safeStorage } from 'electron';
import type { SecretBackend } from './secureStorage';

/** The secret storage of the operating system that the app runs on. */
export const systemSecrets: SecretBackend = {
  // Only Linux has a choice of storages, and only there the question exists.
  name: () => (process.platform === 'linux' ? safeStorage.getSelectedStorageBackend() : process.platform),
  isAvailable: () => safeStorage.isAsyncEncryptionAvailable(),
  encrypt: (text) => safeStorage.encryptStringAsync(text),
  decrypt: (bytes) => safeStorage.decryptStringAsync(bytes),
};
