import type { AppErrorReason } from '../../../../bridge';
import { AppError } from '../../../errors';

const messages = {
  'schedule-too-large': 'Die Datei ist zu groß für einen Kursablaufplan.',
  'schedule-not-pdf': 'Die Datei ist keine PDF-Datei.',
  'schedule-unreadable': 'Die PDF-Datei ließ sich nicht lesen.',
  'schedule-timeout': 'Das Lesen der PDF-Datei hat zu lange gedauert.',
  'schedule-not-a-plan': 'Die PDF-Datei enthält keinen Kursablaufplan: keine Zeile mit „von“, „bis“ und „Kürzel“.',
} as const satisfies Partial<Record<AppErrorReason, string>>;

export type ScheduleProblem = keyof typeof messages;

/** Why a PDF gives no course plan. */
export class SchedulePdfError extends AppError {
  override readonly name = 'SchedulePdfError';
  declare readonly reason: ScheduleProblem;

  constructor(reason: ScheduleProblem, message: string = messages[reason]) {
    super('invalid-input', message, { reason });
  }
}

/** The reader's own failure, in a sentence. */
export const unreadable = (detail: string): SchedulePdfError =>
  new SchedulePdfError('schedule-unreadable', `Die PDF-Datei ließ sich nicht lesen (${detail.slice(0, 200)}).`);
