import { AppearanceProvider } from '../kit/AppearanceProvider';
import { DesignSystemProvider } from '../kit/DesignSystemProvider';
import { ToastViewport } from '../kit/ToastViewport';
import { Shell } from './Shell';

export const App = () => (
  <AppearanceProvider>
    <DesignSystemProvider>
      <Shell />
      <ToastViewport />
    </DesignSystemProvider>
  </AppearanceProvider>
);
