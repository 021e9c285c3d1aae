import { execFile } from 'node:child_process';
import path from 'node:path';
import { promisify } from 'node:util';
import { clientImage } from './readings';

const run = promisify(execFile);

/** Runs a program of Windows' own, unseen, and answers what it wrote. */
export async function systemTool(program: string, args: readonly string[], signal?: AbortSignal): Promise<string> {
  const folder = path.win32.join(process.env['SystemRoot'] ?? 'C:/Windows', 'System32');
  const { stdout } = await run(path.win32.join(folder, program), args, {
    encoding: 'utf8',
    windowsHide: true,
    timeout: 15_000,
    maxBuffer: 1024 * 1024,
    ...(signal ? { signal } : {}),
  });
  return stdout;
}

const powershell = (command: string, signal?: AbortSignal): Promise<string> =>
  systemTool(
    path.win32.join('WindowsPowerShell', 'v1.0', 'powershell.exe'),
    ['-NoProfile', '-NonInteractive', '-Command', command],
    signal,
  );

export const listProcesses = (): Promise<string> =>
  systemTool('tasklist.exe', ['/FI', `IMAGENAME eq ${clientImage}`, '/FO', 'CSV', '/NH']);

export async function processDetails(pid: number): Promise<string | null> {
  const command = [
    `$p = Get-CimInstance Win32_Process -Filter 'ProcessId = ${pid}';`,
    'if ($p) { ([DateTimeOffset]$p.CreationDate).ToUnixTimeMilliseconds(); $p.CommandLine }',
  ].join(' ');
  return (await powershell(command)).trim() || null;
}

/**
 * Waits for the classroom's window. Its launcher counts whenever it is open; the program itself only when it started
 * with this launch, since an older one shows another room.
 */
export const learnSpaceWindowCommand = (startedAtMs: number): string =>
  [
    '$session = (Get-Process -Id $PID).SessionId;',
    `$launched = [DateTimeOffset]::FromUnixTimeMilliseconds(${startedAtMs}).UtcDateTime;`,
    '$end = [DateTime]::UtcNow.AddSeconds(12);',
    'while ([DateTime]::UtcNow -lt $end) {',
    "foreach ($p in @(Get-Process -Name 'ZUZ DazadUrere 3R', 'VirtuelleFirma' -ErrorAction SilentlyContinue)) {",
    'try {',
    'if ($p.SessionId -ne $session -or $p.MainWindowHandle -eq [IntPtr]::Zero) { continue };',
    "if ($p.ProcessName -eq 'ZUZ DazadUrere 3R' -or $p.StartTime.ToUniversalTime() -ge $launched) { 'opened'; exit }",
    '} catch { } };',
    'Start-Sleep -Milliseconds 250 };',
    "'timed-out'",
  ].join(' ');

/** Whether the classroom's window appeared; null where nobody could look. */
export async function waitForWindow(startedAtMs: number, signal: AbortSignal): Promise<boolean | null> {
  if (process.platform !== 'win32') return null;
  try {
    const outcome = (await powershell(learnSpaceWindowCommand(startedAtMs), signal)).trim();
    return outcome === 'opened' ? true : outcome === 'timed-out' ? false : null;
  } catch {
    return null;
  }
}
