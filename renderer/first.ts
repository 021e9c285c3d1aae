// Runs before anything is painted. The app's scripts follow the first picture, which would come later with them.
import { applyInitialAppearance } from './kit/look/appearance';
import { getInitialLanguage } from './kit/texts/initialLanguage';

document.documentElement.lang = getInitialLanguage();
applyInitialAppearance();

let begun = false;
function begin(): void {
  if (begun) return;
  begun = true;
  const [app, ...parts] =
    document.querySelector<HTMLScriptElement>('script[data-app]')?.dataset['app']?.split(' ') ?? [];
  // Side by side, not one after another as each names the next.
  for (const part of parts) {
    const link = document.createElement('link');
    link.rel = 'modulepreload';
    link.href = part;
    document.head.append(link);
  }
  if (app) void import(/* @vite-ignore */ app);
}
requestAnimationFrame(() => setTimeout(begin));
// A hidden window paints nothing.
setTimeout(begin, 1000);
