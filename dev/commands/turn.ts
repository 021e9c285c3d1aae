import { waitForTurn } from '../turn.mjs';

const port = 27_811;

/**
 * Runs of the built app on one machine wait for each other: they share its folder and the processor. The turn ends with
 * the process, or when the answer is called.
 */
export const takeTurn = (): Promise<() => void> => waitForTurn(port, 'Waiting for another run of the app…');
