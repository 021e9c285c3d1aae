import { createServer } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';

/** Whoever listens here has the turn; the system gives it back when the process ends, however it ends. */
const port = 27_811;

/** Answers how to give the turn back, or nothing while another process has it. */
const tryTurn = (): Promise<(() => void) | undefined> =>
  new Promise((resolve, reject) => {
    const turn = createServer().unref();
    turn.once('error', (error: NodeJS.ErrnoException) => {
      if (error.code === 'EADDRINUSE') resolve(undefined);
      else reject(error);
    });
    turn.listen(port, '127.0.0.1', () => resolve(() => void turn.close()));
  });

/**
 * Runs of the built app on one machine wait for each other: they share its folder and the processor. The turn ends with
 * the process, or when the answer is called.
 */
export async function takeTurn(): Promise<() => void> {
  for (let told = false; ; told = true) {
    const giveBack = await tryTurn();
    if (giveBack) return giveBack;
    if (!told) process.stderr.write('Waiting for another run of the app…\n');
    await wait(500);
  }
}
