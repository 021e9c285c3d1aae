import path from 'node:path';
import { Worker } from 'node:worker_threads';
import { parseSchedulePdfWithReview } from '../../main/services/plan/schedulePdf';
import { pdfOf } from '../files/pdf';
import { root } from '../runningApp';
import { planPdf } from '../servers/life/plans';
import { longestStretch } from './reader';
import { timed, type Rows } from './rows';

const read = (bytes: Uint8Array) =>
  parseSchedulePdfWithReview(
    bytes,
    // The measurement's own loader would be its loader too, and rewrite the script.
    (resourceLimits) => new Worker(path.join(root, 'out/main/planWorker.cjs'), { resourceLimits, execArgv: [] }),
  );

export const rows: Rows = {
  // A plan of 47 rows on two pages, from its bytes to what the trainee is shown.
  'plan.read': {
    unit: 'ms',
    runs: 11,
    prepare: () => {
      const { data } = planPdf('FISI 25-A');
      const value = () =>
        timed(async () => {
          const { schedule } = await read(data);
          if (schedule.entries.length !== 47) throw new Error('The plan was not read whole.');
        });
      return Promise.resolve({ value });
    },
  },
  // How long the main process answers nothing while it has 600 KB of short rows read.
  'plan.hostile': {
    unit: 'ms',
    runs: 5,
    prepare: () => {
      const row = '03.03.2025 03.03.2025 F Rosenmontag';
      const bytes = pdfOf({ pages: Array.from({ length: 30 }, () => Array.from({ length: 570 }, () => row)) });
      const value = () => longestStretch(() => read(bytes).then(Object, () => undefined));
      return Promise.resolve({ value });
    },
  },
};
