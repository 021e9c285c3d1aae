import { isSha256 } from '../feed/values';
import { KeptFolder } from '../keptFolder';

/** The original pages on this computer: the manifest, and each file by its SHA-256. */
export class FileOriginalViewCache extends KeptFolder {
  readManifest(): Promise<Uint8Array | undefined> {
    return this.read('views.json');
  }

  writeManifest(bytes: Uint8Array): Promise<void> {
    return this.write('views.json', bytes);
  }

  readArtifact(sha256: string): Promise<Uint8Array | undefined> {
    return this.read(nameOf(sha256, 'artifact'));
  }

  writeArtifact(sha256: string, bytes: Uint8Array): Promise<void> {
    return this.write(nameOf(sha256, 'artifact'), bytes);
  }

  readAsset(sha256: string): Promise<Uint8Array | undefined> {
    return this.read(nameOf(sha256, 'asset'));
  }

  writeAsset(sha256: string, bytes: Uint8Array): Promise<void> {
    return this.write(nameOf(sha256, 'asset'), bytes);
  }
}

/** Equal files are one, whatever they are used for. */
function nameOf(sha256: string, what: string): string {
  if (!isSha256(sha256)) throw new Error(`Not an ${what} SHA-256.`);
  return `artifacts/${sha256}.bin`;
}
