import { useTexts } from '../kit/texts';

export function App() {
  const t = useTexts();
  return <h1>{t('design.signIn.title')}</h1>;
}
