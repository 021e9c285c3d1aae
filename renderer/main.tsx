import { FluentProvider } from '@fluentui/react-components';
import '@fontsource-variable/inter/opsz.css';
import { createRoot } from 'react-dom/client';
import { theme } from './kit/theme';
import './kit/tokens.css';
import { startTexts } from './kit/texts';
import { App } from './shell/App';

startTexts();

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <FluentProvider theme={theme.light}>
      <App />
    </FluentProvider>,
  );
}
