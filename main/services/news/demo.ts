import type { Source } from '../../../bridge/workspace';
import type { Poll, PollTimes } from './backgroundPoller';
import type { Found } from './newsEvents';

/** For trying notifications while developing: there is something new at every check. */
export const demoTimes: PollTimes = { everyMs: 20_000, firstAfterMs: 0 };

const examples: { readonly [Name in Source]: (round: number) => readonly Found[] } = {
  inbox: (round) => [
    {
      id: `mail:demo-${round}`,
      kind: 'mail',
      sender: 'Demo-Absender',
      subject: `Demo ${round}`,
      target: { kind: 'mail', id: `demo-${round}` },
    },
  ],
  exams: (round) => [
    {
      id: `exam:demo-${round}:1:passed:`,
      kind: 'exams',
      exam: `Demo-Prüfung ${round}`,
      target: { kind: 'exam', id: `demo-${round}` },
    },
  ],
  materials: (round) =>
    (['A', 'A', 'B'] as const).map((letter, at) => ({
      id: `material:demo-${round}-${at + 1}`,
      kind: 'materials',
      file: `Demo ${round}.${at + 1}.pdf`,
      folder: { id: `demo-${letter}`, title: `Demo-Ordner ${letter}` },
      target: { kind: 'folder', id: `demo-${letter}` },
    })),
};

export function demoPoll(source: Source): Poll {
  let round = 0;
  return () => Promise.resolve(examples[source](++round));
}
