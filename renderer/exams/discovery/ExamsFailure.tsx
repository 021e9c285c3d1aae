import type { IpcFailure } from '../../../bridge';
import { FailedState } from '../../kit/FailedState';
import { useTexts } from '../../kit/texts/texts';

interface ExamsFailureProps {
  readonly failure: IpcFailure;
  readonly onRetry: () => void;
}

export function ExamsFailure({ failure, onRetry }: ExamsFailureProps) {
  const t = useTexts();
  return (
    <section aria-label={t('exams.discovery.failedLabel')}>
      <FailedState failure={failure} what={t('exams.loadFailed')} onRetry={onRetry} />
    </section>
  );
}
