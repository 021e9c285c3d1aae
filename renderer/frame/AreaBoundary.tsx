import { Component, type ReactNode } from 'react';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts';

interface AreaBoundaryProps {
  readonly children: ReactNode;
}

/** Keeps a fault in one area from taking the others with it, and what is written there. */
export class AreaBoundary extends Component<AreaBoundaryProps, { readonly broken: boolean }> {
  override readonly state = { broken: false };

  static getDerivedStateFromError() {
    return { broken: true };
  }

  override render() {
    if (!this.state.broken) return this.props.children;
    return <BrokenArea onRetry={() => this.setState({ broken: false })} />;
  }
}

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
