import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import { StatusPill } from '../../kit/StatusPill';
import { useTexts } from '../../kit/texts/texts';
import { statusLabel, statusLooks } from '../model/examTexts';

interface StatusBadgeProps {
  readonly exam: ExamRecord;
  readonly live: ExamStatus;
}

export function StatusBadge({ exam, live }: StatusBadgeProps) {
  const t = useTexts();
  return <StatusPill tint={statusLooks[live].tint}>{statusLabel(exam, live, t)}</StatusPill>;
}
