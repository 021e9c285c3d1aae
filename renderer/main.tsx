/*
 * Starts the window: texts, look and the handling of stray clicks are set up before React draws
 * the app for the first time.
 */
import '@fontsource-variable/inter/opsz.css';
import { createRoot } from 'react-dom/client';
import { applyInitialAppearance } from './kit/look/appearance';
import './kit/base.css';
import { dropStrayClicks } from './kit/page/dropStrayClicks';
import { startTexts } from './kit/texts/texts';
import './kit/tokens.css';
import { App } from './shell/App';

startTexts();
applyInitialAppearance();
dropStrayClicks(document);

const root = document.getElementById('root');
if (root) createRoot(root).render(<App />);
