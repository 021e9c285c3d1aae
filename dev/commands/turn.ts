import { createHash } from 'node:crypto';
import { root } from '../runningApp';
import { waitForTurn } from '../turn.mjs';

const port = 27_811;

/**
 * Tests and measurements on one machine wait for each other, since they share its processor. The turn ends with the
 * process, or when the answer is called.
 */
export const takeTurn = (): Promise<() => void> => waitForTurn(port, 'Waiting for another run of the app…');

/** One port for each folder that holds the project; where two meet, they wait for each other without need. */
const folderPort = 28_000 + (createHash('sha256').update(root).digest().readUInt16BE() % 4000);

/** The built app lies in the project's folder: whoever builds or runs it there is alone with it. */
export const takeFolder = (): Promise<() => void> => waitForTurn(folderPort, 'Waiting for another run in this folder…');
