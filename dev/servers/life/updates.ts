import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import path from 'node:path';

const { version: running } = JSON.parse(
  readFileSync(path.join(import.meta.dirname, '../../../package.json'), 'utf8'),
) as { readonly version: string };

/** Notes how it was called beside itself. What follows the last line only makes it large. */
const script = `#!/bin/sh
printf '%s\\n' "$@" > "$0.part" && mv "$0.part" "$0.called"
exit 0
`;

export interface Installer {
  readonly file: string;
  readonly data: Buffer;
  readonly sha512: string;
}

/** What the maker publishes about versions. */
export class Updates {
  /** Older builds may not sign in. */
  minimumVersion = '2.0.0';
  /** The newest version; at first it is the running one. */
  newest = running;
  /** Who signed the installer, or what is wrong with the signature. */
  signature: 'right' | 'forged' | 'other version' | 'other size' | 'missing' = 'right';
  /** How large an installer is, in bytes. */
  size = 2 * 1024 * 1024;
  /** The share of the installer from which on it comes in drops, until this is undefined again. */
  slowFrom: number | undefined;
  #made: Installer | undefined;

  /** The newest version's installer. */
  get installer(): Installer {
    const file = `Tovilo-Setup-${this.newest}.exe`;
    if (this.#made?.file !== file || this.#made.data.length !== this.size) {
      const data = Buffer.alloc(this.size, `# ${file}\n`);
      data.write(script);
      this.#made = { file, data, sha512: createHash('sha512').update(data).digest('base64') };
    }
    return this.#made;
  }
}
