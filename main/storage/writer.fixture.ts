import { SecureStorage } from './secureStorage';

/** Writes one file over and over, a letter's worth at a time, and tells after each, until it is killed. */
const storage = new SecureStorage(
  {
    name: () => 'test',
    isAvailable: () => Promise.resolve(true),
    encrypt: (text) => Promise.resolve(Buffer.from(text)),
    decrypt: () => Promise.reject(new Error('Only writes.')),
  },
  { log: console.error },
);
const [file = ''] = process.argv.slice(2);
for (let round = 0; ; round++) {
  const letter = String.fromCharCode(97 + (round % 26));
  await storage.encryptAndSave(file, letter.repeat(1_000_000));
  process.stdout.write(letter);
}
