import { parentPort } from 'node:worker_threads';
import { docxWorkerReply } from '../preview/word/reply';

// One document a worker: it is ended after its answer.
parentPort?.once('message', (bytes: Uint8Array) => {
  void docxWorkerReply(bytes).then((reply) => parentPort?.postMessage(reply));
});
