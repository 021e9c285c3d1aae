/*
 * Reads the stored choices once into state, derives from them the resolved theme and the sidebar
 * that shows, writes these to the page's root before paint and hands them down through context.
 * The chosen sidebar and the fold are kept apart, so a narrow window can collapse the sidebar
 * without overwriting the choice. Each choose function sets state and then stores the value;
 * effects carry it to the page and, for the theme, to the main process.
 */
import { useEffect, useLayoutEffect, useMemo, useState, useSyncExternalStore, type ReactNode } from 'react';
import {
  applyAppearance,
  darkPreference,
  effectiveSidebar,
  foldOf,
  resolvedTheme,
  storeAppearance,
  storedAccent,
  storedFontSize,
  storedSidebar,
  storedTheme,
} from './appearance';
import { AppearanceContext, type Appearance } from './useAppearance';
import { useWindowSizing } from '../page/useWindowSizing';

/**
 * Stands outside the component so that its identity stays the same; React would otherwise
 * subscribe anew whenever the component renders.
 */
function followDarkPreference(changed: () => void): () => void {
  const query = matchMedia(darkPreference);
  query.addEventListener('change', changed);
  return () => query.removeEventListener('change', changed);
}

/**
 * A rejected call counts like a refusal: the caller gets false and needs no catch.
 */
async function changeWindowSizing(action: 'toggle-fullscreen'): Promise<boolean> {
  try {
    return (await window.api.changeWindowSizing(action)).ok;
  } catch {
    return false;
  }
}

/** Keeps the window's appearance: chosen by the person, stored on this computer, shown at once. */
export function AppearanceProvider({ children }: { readonly children: ReactNode }) {
  const [theme, setTheme] = useState(storedTheme);
  const [accent, setAccent] = useState(storedAccent);
  const [fontSize, setFontSize] = useState(storedFontSize);
  const [sidebarChoice, setSidebar] = useState(storedSidebar);
  const [fold, setFold] = useState(() => foldOf(window.innerWidth));
  const prefersDark = useSyncExternalStore(followDarkPreference, () => matchMedia(darkPreference).matches);
  const windowSizing = useWindowSizing();
  const fullscreen = windowSizing?.fullscreen ?? false;
  const resolved = resolvedTheme(theme, prefersDark);
  const sidebar = effectiveSidebar(sidebarChoice, fold);

  useEffect(() => {
    const resized = () => {
      // Read now: when React draws, the window may have another width, whose event is still to come.
      const width = window.innerWidth;
      setFold((before) => foldOf(width, before));
    };
    window.addEventListener('resize', resized);
    return () => window.removeEventListener('resize', resized);
  }, []);

  useLayoutEffect(() => {
    applyAppearance({ theme, resolved, accent, fontSize, sidebar });
  }, [theme, resolved, accent, fontSize, sidebar]);

  useEffect(() => {
    // The choice itself goes out, "system" included, not the resolved theme.
    void window.api.setNativeTheme(theme);
  }, [theme]);

  useEffect(() => {
    document.documentElement.classList.toggle('is-fullscreen', fullscreen);
  }, [fullscreen]);

  const appearance = useMemo<Appearance>(
    () => ({
      theme,
      resolved,
      accent,
      fontSize,
      sidebar,
      windowSizing,
      changeWindowSizing,
      chooseTheme: (value) => {
        setTheme(value);
        storeAppearance('theme', value);
      },
      chooseAccent: (value) => {
        setAccent(value);
        storeAppearance('accent', value);
      },
      chooseFontSize: (value) => {
        setFontSize(value);
        storeAppearance('fontSize', value);
      },
      chooseSidebar: (value) => {
        setSidebar(value);
        storeAppearance('sidebar', value);
        // Opened at 900 px, the fold becomes expanded and the sidebar shows; at 1200 px foldOf
        // clears that, so back at 900 px it is collapsed again. In a wide window the fold stays as
        // it is.
        setFold((before) => (before.narrow ? { ...before, expanded: value === 'expanded' } : before));
      },
    }),
    [theme, resolved, accent, fontSize, sidebar, windowSizing],
  );

  return <AppearanceContext value={appearance}>{children}</AppearanceContext>;
}
