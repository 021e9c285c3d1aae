/*
 * Shows the settings as a full page with a tab for each category and an overall save status in the
 * header. Forms inside the panels report their state through a context, and the page gathers the
 * reports in one record. From that record it derives both the status text and the marks on tabs
 * with unsaved work. Choosing a tab only changes which panel is visible.
 */
import { useCallback, useId, useState } from 'react';
import { PageHeader } from '../kit/PageHeader';
import { Section } from '../kit/Section';
import { Tabs } from '../kit/Tabs';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import {
  overallState,
  SaveStateContext,
  unsavedTabs,
  withSaveState,
  type SaveStateReporter,
  type SaveStates,
} from './saveStates';
import styles from './SettingsPage.module.css';
import { SettingsPanel } from './SettingsPanel';
import { settingsTabs, type SettingsTab } from './settingsTabs';

/**
 * Active is split off in the component for the window title alone; the remaining props are the
 * inputs for the panels.
 */
interface SettingsPageProps extends SettingsInputs {
  readonly active: boolean;
}

/** The settings as an area. All categories stay as they are while one of them is shown, drafts included. */
export function SettingsPage({ active, ...inputs }: SettingsPageProps) {
  const t = useTexts();
  const id = useId();
  const [chosen, setChosen] = useState<SettingsTab>('allgemein');
  const [states, setStates] = useState<SaveStates>({});
  // The updater form builds on the newest record, so reports from several forms in one pass do not
  // overwrite each other. It also lets the dependency list stay empty, which keeps the function
  // the same between renders and spares the context's readers needless updates.
  const report = useCallback<SaveStateReporter>(
    (form, state) => setStates((known) => withSaveState(known, form, state)),
    [],
  );
  // Marks and status are worked out from the same record at each render, so the two cannot drift
  // apart.
  const unsaved = unsavedTabs(states);
  const state = overallState(states);
  const title = t('settings.title');
  useWindowTitle(active, [title]);
  // Every panel stays mounted and is merely hidden, which is what keeps drafts alive across tabs.
  // Since all of them are in the document at once, each needs an id of its own, such as the page
  // id followed by 'konto-panel', and each tab can always point to its panel.
  return (
    <main className={styles.page}>
      <TopBarContent path={[{ key: 'settings', label: title, icon: 'settings' }]} />
      <PageHeader
        title={title}
        summary={t('settings.pageLead')}
        actions={
          <span className={styles.status} role="status" data-state={state}>
            {t(`settings.status.${state}`)}
          </span>
        }
      />
      <div className={styles.body}>
        <Tabs
          upright
          className="settings-page-tabs"
          label={t('settings.categories')}
          value={chosen}
          tabs={settingsTabs.map((tab) => ({
            value: tab.id,
            id: `${id}${tab.id}`,
            panel: `${id}${tab.id}-panel`,
            label: (
              <>
                {t(`settings.tabs.${tab.id}`)}
                {unsaved.has(tab.id) && (
                  <i
                    className={styles.mark}
                    role="img"
                    aria-label={t('settings.status.unsaved')}
                    title={t('settings.status.unsaved')}
                  />
                )}
              </>
            ),
          }))}
          onChange={setChosen}
        />
        <div className="settings-page-panel">
          <SaveStateContext value={report}>
            {settingsTabs.map((tab) => (
              <div
                key={tab.id}
                id={`${id}${tab.id}-panel`}
                role="tabpanel"
                aria-labelledby={`${id}${tab.id}`}
                hidden={tab.id !== chosen}
              >
                <Section title={t(`settings.tabs.${tab.id}`)}>
                  <div>
                    <SettingsPanel tab={tab.id} inputs={inputs} />
                  </div>
                </Section>
              </div>
            ))}
          </SaveStateContext>
        </div>
      </div>
    </main>
  );
}
