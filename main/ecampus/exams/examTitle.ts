import type { ExamRecord } from '../../../bridge/exams';
import { isoDate } from '../berlin';

/** "FISI25A_LF03 - Prüfung am 12.3.2024 - Netzwerke" */
const fullForm = /^(?:[A-Z0-9]+_)*([A-Z][A-Z0-9]*)\s*[-–—]\s*[^-–—\d]*(\d{1,2}\.\d{1,2}\.\d{4})\s*[-–—]\s*(.+)$/;
const anyDate = /(?<!\w)\d{1,2}\.\d{1,2}\.\d{4}(?!\w)/;
const leadingCode = /^[A-Z][A-Z0-9_]*[A-Z0-9](?=[\s\-–—:]|$)/;

function dayOf(date: string | undefined): { readonly examDate?: string } {
  const [day = NaN, month = NaN, year = NaN] = date?.split('.').map(Number) ?? [];
  const examDate = date === undefined ? undefined : isoDate(year, month, day);
  return examDate === undefined ? {} : { examDate };
}

/** What the firm's way of naming tests tells: module and day. */
export function parseExamTitle(written: string): Pick<ExamRecord, 'moduleCode' | 'moduleName' | 'examDate'> {
  const title = written.normalize('NFC').replace(/\s+/g, ' ').trim();
  const [, moduleCode, date, moduleName] = fullForm.exec(title) ?? [];
  if (moduleCode !== undefined && moduleName !== undefined) return { moduleCode, moduleName, ...dayOf(date) };
  const code = leadingCode.exec(title)?.[0].split('_').at(-1);
  return { ...(code === undefined ? {} : { moduleCode: code }), ...dayOf(anyDate.exec(title)?.[0]) };
}
