import path from 'node:path';

interface Surroundings {
  readonly environment: Readonly<Record<string, string | undefined>>;
  readonly commandLine: readonly string[];
  readonly executable: string;
  readonly exists: (file: string) => boolean;
}

/** The portable app runs from a stick: no tray, no background checks. */
export const detectPortable = ({ commandLine, environment, executable, exists }: Surroundings): boolean =>
  Boolean(environment['PORTABLE_EXECUTABLE_DIR']) ||
  commandLine.includes('--portable') ||
  exists(path.join(path.dirname(executable), '.portable'));
