/*
 * Sets up texts and appearance first, then renders the gallery inside the appearance and design
 * system providers, if the page has an element with the id root.
 */
import '@fontsource-variable/inter/opsz.css';
import { createRoot } from 'react-dom/client';
import { applyInitialAppearance } from '../../kit/look/appearance';
import { AppearanceProvider } from '../../kit/look/AppearanceProvider';
import '../../kit/base.css';
import { DesignSystemProvider } from '../../kit/look/DesignSystemProvider';
import { startTexts } from '../../kit/texts/texts';
import '../../kit/tokens.css';
import { Gallery } from './Gallery';

startTexts();
applyInitialAppearance();

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <AppearanceProvider>
      <DesignSystemProvider>
        <Gallery />
      </DesignSystemProvider>
    </AppearanceProvider>,
  );
}
