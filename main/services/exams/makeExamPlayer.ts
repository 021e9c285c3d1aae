import { outdateExamReadings } from '../../ecampus/exams/exams';
import { examPlayerTransport } from '../../ecampus/exams/player/examSend';
import { playerRoute } from '../../ecampus/exams/player/route';
import { logAs } from '../../log';
import { ExamPlayerService } from './examPlayerService';

interface Options {
  readonly origin: string;
  /** Closes the platform's windows that show such a page. */
  readonly closeWindows: (shows: (url: string) => boolean) => void;
}

export const makeExamPlayer = ({ origin, closeWindows }: Options): ExamPlayerService =>
  new ExamPlayerService({
    transportOf: examPlayerTransport,
    holdBackground: (client) => client.holdBackground(),
    closeEcampusWindows: (refId) => closeWindows((url) => playerRoute(url, origin, refId) !== undefined),
    examsChanged: outdateExamReadings,
    log: logAs('[ExamPlayer]'),
  });
