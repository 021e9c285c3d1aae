import { outdateExamReadings } from '../../ecampus/exams/exams';
import { examPlayerTransport } from '../../ecampus/exams/player/examSend';
import { playerRoute } from '../../ecampus/exams/player/route';
import { logAs } from '../../log';
import { ExamPlayerService } from './examPlayerService';

interface Options {
  readonly origin: string;
  /** Closes the platform's windows that show such a page. */
  readonly closeWindows: (shows: (url: string) => boolean) => void;
  /** Whether nothing in them is unsaved, or the trainee gives it up. */
  readonly mayCloseWindows: (shows: (url: string) => boolean) => Promise<boolean>;
}

export function makeExamPlayer({ origin, closeWindows, mayCloseWindows }: Options): ExamPlayerService {
  const showsTest =
    (refId: string) =>
    (url: string): boolean =>
      playerRoute(url, origin, refId) !== undefined;
  return new ExamPlayerService({
    transportOf: examPlayerTransport,
    holdBackground: (client) => client.holdBackground(),
    closeEcampusWindows: (refId) => closeWindows(showsTest(refId)),
    mayCloseEcampusWindows: (refId) => mayCloseWindows(showsTest(refId)),
    examsChanged: outdateExamReadings,
    log: logAs('[ExamPlayer]'),
  });
}
