import type { ReactNode } from 'react';
import { DrawingBoundary } from '../kit/DrawingBoundary';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';

/** When what stands around the areas cannot be drawn, the window says so and can be loaded anew. */
export const WindowBoundary = ({ children }: { readonly children: ReactNode }) => (
  <DrawingBoundary fallback={() => <BrokenWindow />}>{children}</DrawingBoundary>
);

function BrokenWindow() {
  const t = useTexts();
  return (
    <main>
      <StateMessage
        icon="alert"
        tone="error"
        text={t('nav.windowBrokenTitle')}
        detail={t('nav.windowBrokenDetail')}
        autoFocusAction
        action={{ label: t('nav.reloadWindow'), onClick: () => location.reload() }}
      />
    </main>
  );
}
