import { parentPort } from 'node:worker_threads';
import { mailReply } from '../services/outlook/cleanBody';

// One mail a worker: it is ended after its answer.
parentPort?.once('message', (bytes: Uint8Array) => parentPort?.postMessage(mailReply(bytes)));
