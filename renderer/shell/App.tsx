import { AppearanceProvider } from '../kit/AppearanceProvider';
import { DesignSystemProvider } from '../kit/DesignSystemProvider';
import { ToastViewport } from '../kit/ToastViewport';
import { Shell } from './Shell';
import { WindowBoundary } from './WindowBoundary';

export const App = () => (
  <AppearanceProvider>
    <DesignSystemProvider>
      <WindowBoundary>
        <Shell />
      </WindowBoundary>
      <ToastViewport />
    </DesignSystemProvider>
  </AppearanceProvider>
);
