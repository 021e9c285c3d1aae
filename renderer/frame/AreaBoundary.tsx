import type { ReactNode } from 'react';
import { DrawingBoundary } from '../kit/DrawingBoundary';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';

/** Keeps a fault in one area from taking the others with it, and what is written there. */
export const AreaBoundary = ({ children }: { readonly children: ReactNode }) => (
  <DrawingBoundary fallback={(retry) => <BrokenArea onRetry={retry} />}>{children}</DrawingBoundary>
);

function BrokenArea({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTexts();
  return (
    <main>
      <StateMessage
        icon="alert"
        tone="error"
        text={t('nav.brokenTitle')}
        action={{ label: t('common.retry'), onClick: onRetry }}
      />
    </main>
  );
}
