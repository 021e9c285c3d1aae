import { createPrivateKey } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { updateKeysOf } from '../../main/app/updates/signedFiles';
import { addressesFor } from '../build/addresses';
import { signFile } from '../build/signatures';

try {
  const { version } = JSON.parse(readFileSync(path.join(import.meta.dirname, '../../package.json'), 'utf8')) as {
    readonly version: string;
  };
  const keys = updateKeysOf(addressesFor(true).updateKeys);
  const keyFile = process.env['TOVILO_UPDATE_KEY'];
  if (!keyFile) throw new Error('TOVILO_UPDATE_KEY names the file of the private key to sign with.');
  const privateKey = createPrivateKey(readFileSync(keyFile));
  for (const file of process.argv.slice(2)) {
    const { document, name } = await signFile(file, { keys, privateKey, version });
    writeFileSync(name, `${JSON.stringify(document)}\n`);
    process.stdout.write(`${name}\n`);
  }
} catch (failure) {
  process.stderr.write(`${failure instanceof Error ? failure.message : String(failure)}\n`);
  process.exitCode = 1;
}
