/** Accents that tokens.css has a ramp for. */
export const accents = ['orange', 'pink', 'violet', 'blue', 'teal', 'green'] as const;
export type Accent = (typeof accents)[number];

export const themes = ['system', 'light', 'dark'] as const;
export type ThemeChoice = (typeof themes)[number];
export type ResolvedTheme = Exclude<ThemeChoice, 'system'>;

/** Each font size with its scale. */
export const fontScales = { standard: 1, medium: 1.08, large: 1.16 } as const;
export type FontSize = keyof typeof fontScales;

export type SidebarChoice = 'expanded' | 'collapsed';

const keys = {
  theme: 'tovilo.theme',
  accent: 'tovilo.accent',
  fontSize: 'tovilo.fontSize',
  sidebar: 'tovilo.sidebar',
} as const;

function stored(setting: keyof typeof keys): string | null {
  try {
    return localStorage.getItem(keys[setting]);
  } catch {
    return null;
  }
}

/** Remembers a choice; without storage it holds for the running page. */
export function storeAppearance(setting: keyof typeof keys, value: string): void {
  try {
    localStorage.setItem(keys[setting], value);
  } catch {
    // The page has already taken it over.
  }
}

function oneOf<Value extends string>(values: readonly Value[], value: string | null, otherwise: Value): Value {
  return values.find((known) => known === value) ?? otherwise;
}

export const storedTheme = (): ThemeChoice => oneOf(themes, stored('theme'), 'system');
export const storedAccent = (): Accent => oneOf(accents, stored('accent'), 'orange');
export const storedFontSize = (): FontSize =>
  oneOf(['standard', 'medium', 'large'] satisfies FontSize[], stored('fontSize'), 'standard');
export const storedSidebar = (): SidebarChoice => (stored('sidebar') === 'collapsed' ? 'collapsed' : 'expanded');

export const darkPreference = '(prefers-color-scheme: dark)';

export const resolvedTheme = (theme: ThemeChoice, prefersDark: boolean): ResolvedTheme =>
  theme === 'system' ? (prefersDark ? 'dark' : 'light') : theme;

const narrowBelow = 960;

/** A narrow window folds the sidebar away, unless the person opened it there. */
export interface Fold {
  readonly narrow: boolean;
  readonly expanded: boolean;
}

/** The fold at a window's width. Widening forgets that the sidebar was opened while there was no room for it. */
export function foldOf(width: number, before: Fold = { narrow: false, expanded: false }): Fold {
  const narrow = width < narrowBelow;
  return { narrow, expanded: before.expanded && (narrow || !before.narrow) };
}

export const effectiveSidebar = (choice: SidebarChoice, fold: Fold): SidebarChoice =>
  fold.narrow && !fold.expanded ? 'collapsed' : choice;

export interface AppearanceValues {
  readonly theme: ThemeChoice;
  readonly resolved: ResolvedTheme;
  readonly accent: Accent;
  readonly fontSize: FontSize;
  readonly sidebar: SidebarChoice;
}

/** Hands the appearance to the page's styles. */
export function applyAppearance({ theme, resolved, accent, fontSize, sidebar }: AppearanceValues): void {
  const root = document.documentElement;
  root.dataset.theme = theme;
  root.dataset.resolvedTheme = resolved;
  root.dataset.accent = accent;
  root.dataset.sidebar = sidebar;
  root.style.setProperty('--font-scale', String(fontScales[fontSize]));
}

/** Runs before anything is drawn, so that the first frame already looks right. */
export function applyInitialAppearance(): void {
  const theme = storedTheme();
  applyAppearance({
    theme,
    resolved: resolvedTheme(theme, matchMedia(darkPreference).matches),
    accent: storedAccent(),
    fontSize: storedFontSize(),
    sidebar: storedSidebar(),
  });
}
