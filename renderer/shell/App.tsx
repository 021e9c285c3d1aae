import { AppearanceProvider } from '../kit/AppearanceProvider';
import { DesignSystemProvider } from '../kit/DesignSystemProvider';
import { useTexts } from '../kit/texts';
import { ToastViewport } from '../kit/ToastViewport';

export function App() {
  return (
    <AppearanceProvider>
      <DesignSystemProvider>
        <Title />
        <ToastViewport />
      </DesignSystemProvider>
    </AppearanceProvider>
  );
}

function Title() {
  const t = useTexts();
  return <h1>{t('design.signIn.title')}</h1>;
}
