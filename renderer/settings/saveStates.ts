import { createContext, useContext, useEffect } from 'react';
import type { SettingsTab } from './settingsTabs';

/** The category of each form that saves with a button of its own. */
const formTabs = { displayName: 'konto', outlookSignature: 'outlook' } as const satisfies Record<string, SettingsTab>;

type Form = keyof typeof formTabs;
export type SaveState = 'saving' | 'unsaved' | 'error';

/** The forms with something that is not saved. */
export type SaveStates = Readonly<Partial<Record<Form, SaveState>>>;

export function withSaveState(states: SaveStates, form: Form, state: SaveState | null): SaveStates {
  if ((states[form] ?? null) === state) return states;
  const others = Object.fromEntries(Object.entries(states).filter(([name]) => name !== form));
  return state ? { ...others, [form]: state } : others;
}

/** The most urgent state of all forms. */
export function overallState(states: SaveStates): SaveState | 'saved' {
  const known = Object.values(states);
  return (['error', 'saving', 'unsaved'] as const).find((state) => known.includes(state)) ?? 'saved';
}

/** The categories that hold something that is not saved. */
export const unsavedTabs = (states: SaveStates): ReadonlySet<SettingsTab> =>
  new Set(
    (Object.keys(formTabs) as Form[])
      .filter((form) => states[form] === 'unsaved' || states[form] === 'error')
      .map((form) => formTabs[form]),
  );

export type SaveStateReporter = (form: Form, state: SaveState | null) => void;

/** The settings page gives it to what stands on it; in the dialog there is none. */
export const SaveStateContext = createContext<SaveStateReporter | null>(null);

/** Whether this stands on the page, where drafts stay while another category is shown, or in the dialog. */
export const useOnSettingsPage = (): boolean => useContext(SaveStateContext) !== null;

/** Tells the page what has become of a form's changes. */
export function useReportSaveState(form: Form, state: SaveState | null): void {
  const report = useContext(SaveStateContext);
  useEffect(() => {
    report?.(form, state);
    return () => report?.(form, null);
  }, [report, form, state]);
}
