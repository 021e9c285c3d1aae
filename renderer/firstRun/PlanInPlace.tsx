import { Notice } from '../kit/Notice';
import { useTexts } from '../kit/texts/texts';

/** Says that the course has its plan. */
export function PlanInPlace() {
  const t = useTexts();
  return (
    <Notice tone="info" icon="checkCircle">
      {t('firstRun.importSuccess')}
    </Notice>
  );
}
