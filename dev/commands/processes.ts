import { spawn } from 'node:child_process';
import path from 'node:path';
import { root } from '../runningApp';

interface Options {
  /** Keeps the output until the end, for processes that run side by side. */
  readonly quiet?: boolean;
  readonly env?: Readonly<Record<string, string>>;
}

/** Runs one of the project's packages as a program of its own and answers its exit code. */
export async function run(program: string, args: readonly string[], options: Options = {}): Promise<number> {
  const windows = process.platform === 'win32';
  const child = spawn(path.join(root, 'node_modules', '.bin', windows ? `${program}.cmd` : program), args, {
    cwd: root,
    stdio: options.quiet ? ['ignore', 'pipe', 'pipe'] : ['ignore', 'inherit', 'inherit'],
    shell: windows,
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
