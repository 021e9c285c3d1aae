import '@fontsource-variable/inter/opsz.css';
import { cleanup, configure, render, type RenderResult } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach } from 'vitest';
import type { Api } from '../../../bridge';
import type { Language } from '../../../texts';
import { applyInitialAppearance } from '../look/appearance';
import { AppearanceProvider } from '../look/AppearanceProvider';
import '../base.css';
import { DesignSystemProvider } from '../look/DesignSystemProvider';
import { ResumesContext, SessionGenerationContext } from '../session/sessionContexts';
import { dropStrayClicks } from '../page/dropStrayClicks';
import { startTexts } from '../texts/texts';
import { ToastStore } from '../toastStore';
import { ToastViewport } from '../ToastViewport';
import '../tokens.css';
import { ToastContext } from '../useToast';
import { fakeApi } from './fakeApi';

// A busy machine must not fail a test that only waits for its turn.
configure({ asyncUtilTimeout: 50_000 });
afterEach(cleanup);
dropStrayClicks(document);

interface Options {
  /** What the main process answers. */
  readonly api?: Partial<Api>;
  readonly language?: Language;
  readonly generation?: number;
  readonly toasts?: ToastStore;
}

export interface InWindow extends RenderResult {
  readonly toasts: ToastStore;
  /** Draws something else in the same workspace; a higher count says that someone signed in again. */
  readonly show: (ui: ReactNode, resumes?: number) => void;
}

/** Draws a piece of a screen as it stands in the signed-in window: with its look, its texts and its toasts. */
export function renderInWindow(
  ui: ReactNode,
  { api, language = 'de', generation = 1, toasts = new ToastStore() }: Options = {},
): InWindow {
  fakeApi(api);
  localStorage.setItem('tovilo_language', language);
  startTexts();
  applyInitialAppearance();
  const inWindow = (content: ReactNode, resumes: number) => (
    <AppearanceProvider>
      <DesignSystemProvider>
        <ToastContext value={toasts}>
          <SessionGenerationContext value={generation}>
            <ResumesContext value={resumes}>{content}</ResumesContext>
          </SessionGenerationContext>
          <ToastViewport />
        </ToastContext>
      </DesignSystemProvider>
    </AppearanceProvider>
  );
  const result = render(inWindow(ui, 0));
  return { ...result, toasts, show: (content, resumes = 0) => result.rerender(inWindow(content, resumes)) };
}
