import { createServer } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';

/** Whoever listens has the turn; the system gives it back when the process ends, however it ends. */
const tryTurn = (port) =>
  new Promise((resolve, reject) => {
    const turn = createServer().unref();
    turn.once('error', (error) => {
      if (error.code === 'EADDRINUSE') resolve(undefined);
      else reject(error);
    });
    turn.listen(port, '127.0.0.1', () => resolve(() => void turn.close()));
  });

/** Waits until no other process on this machine has the turn, and answers how to give it back. */
export async function waitForTurn(port, message) {
  for (let told = false; ; told = true) {
    const giveBack = await tryTurn(port);
    if (giveBack) return giveBack;
    if (!told) process.stderr.write(`${message}\n`);
    await wait(500);
  }
}
