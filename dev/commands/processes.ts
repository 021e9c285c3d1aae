import { spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { root } from '../runningApp';

interface Options {
  /** Keeps the output until the end, for processes that run side by side. */
  readonly quiet?: boolean;
  readonly env?: Readonly<Record<string, string>>;
}

const packageOf = {
  tsc: 'typescript',
  eslint: 'eslint',
  prettier: 'prettier',
  vitest: 'vitest',
  playwright: '@playwright/test',
} as const;
export type Program = keyof typeof packageOf;

/** The script behind a package's command. Node runs it alike everywhere, whatever stands in the paths. */
function scriptOf(program: Program): string {
  const folder = path.join(root, 'node_modules', packageOf[program]);
  const { bin } = JSON.parse(readFileSync(path.join(folder, 'package.json'), 'utf8')) as {
    readonly bin: string | Readonly<Record<string, string>>;
  };
  return path.join(folder, typeof bin === 'string' ? bin : (bin[program] ?? ''));
}

/** Runs one of the project's packages as a program of its own and answers its exit code. */
export async function run(program: Program, args: readonly string[], options: Options = {}): Promise<number> {
  const child = spawn(process.execPath, [scriptOf(program), ...args], {
    cwd: root,
    stdio: options.quiet ? ['ignore', 'pipe', 'pipe'] : ['ignore', 'inherit', 'inherit'],
    env: { ...process.env, ...options.env },
  });
  const output: Buffer[] = [];
  child.stdout?.on('data', (chunk: Buffer) => output.push(chunk));
  child.stderr?.on('data', (chunk: Buffer) => output.push(chunk));
  return new Promise((resolve, reject) => {
    child.on('error', reject);
    child.on('close', (code) => {
      process.stdout.write(Buffer.concat(output));
      resolve(code ?? 1);
    });
  });
}
