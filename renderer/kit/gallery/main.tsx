/*
 * Starts the gallery as a page of its own, with the providers and toasts around it. The part of
 * the address after # chooses what is shown: "#long" lengthens the texts, "#many" draws the page
 * for measuring.
 */
import '@fontsource-variable/inter/opsz.css';
import { createRoot } from 'react-dom/client';
import { applyInitialAppearance } from '../look/appearance';
import { AppearanceProvider } from '../look/AppearanceProvider';
import '../base.css';
import { DesignSystemProvider } from '../look/DesignSystemProvider';
import { startTexts } from '../texts/texts';
import { ToastViewport } from '../ToastViewport';
import '../tokens.css';
import { Gallery } from './Gallery';
import { lengthenTexts } from './longTexts';
import { Many } from './Many';

// Has to come before lengthenTexts, which reads the loaded texts and writes them back longer.
startTexts();
applyInitialAppearance();
// Read only once, at the start, so another choice takes a reload.
if (location.hash === '#long') lengthenTexts();

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <AppearanceProvider>
      <DesignSystemProvider>
        {location.hash === '#many' ? <Many /> : <Gallery />}
        <ToastViewport />
      </DesignSystemProvider>
    </AppearanceProvider>,
  );
}
