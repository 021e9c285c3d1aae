import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import { Icon } from '../../kit/Icon';
import { StatusPill } from '../../kit/StatusPill';
import { useTexts } from '../../kit/texts';
import { statusLabel, statusLooks } from '../model/examTexts';

interface StatusBadgeProps {
  readonly exam: ExamRecord;
  readonly live: ExamStatus;
}

export function StatusBadge({ exam, live }: StatusBadgeProps) {
  const t = useTexts();
  const { tint, icon } = statusLooks[live];
  return (
    <StatusPill tint={tint}>
      <Icon name={icon} size={14} />
      {statusLabel(exam, live, t)}
    </StatusPill>
  );
}
