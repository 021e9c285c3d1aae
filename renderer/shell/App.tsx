/*
 * Nests the window's providers; `ToastViewport` stands beside `WindowBoundary` and not in it, so
 * toasts do not depend on what the boundary renders.
 */
import { AppearanceProvider } from '../kit/look/AppearanceProvider';
import { DesignSystemProvider } from '../kit/look/DesignSystemProvider';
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
