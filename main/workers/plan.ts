import './withoutCanvas';
// Beside it, the reader does its work in this thread instead of starting another.
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
import { parentPort } from 'node:worker_threads';
import { scheduleReply } from '../services/plan/reading/reply';

// One document a worker: it is ended after its answer.
parentPort?.once('message', (bytes: Uint8Array) => {
  void scheduleReply(bytes).then((reply) => parentPort?.postMessage(reply));
});
