/*
 * Shows the settings in a modal, with upright tabs on one side and the chosen category on the
 * other. Only that one category is rendered, and the inputs pass through to it untouched. The
 * caller owns whether the dialog is open; the dialog owns which category is chosen.
 */
import { useId, useRef, useState } from 'react';
import { IconButton } from '../kit/IconButton';
import { Modal } from '../kit/Modal';
import { Tabs } from '../kit/Tabs';
import { useTexts } from '../kit/texts/texts';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import styles from './SettingsDialog.module.css';
import { SettingsPanel } from './SettingsPanel';
import { settingsTabs, type SettingsTab } from './settingsTabs';

interface SettingsDialogProps {
  readonly open: boolean;
  readonly inputs: SettingsInputs;
  readonly onClose: () => void;
}

/** The settings above whatever is on screen. It opens again at the category where it was closed. */
export function SettingsDialog({ open, inputs, onClose }: SettingsDialogProps) {
  const t = useTexts();
  const id = useId();
  // The close button calls close() on the dialog element through this ref and leaves onClose to
  // Modal.
  const dialog = useRef<HTMLDialogElement>(null);
  // The choice is held outside Modal's content, so it outlasts closing for as long as this
  // component stays mounted.
  const [chosen, setChosen] = useState<SettingsTab>('allgemein');
  // The key on the panel mounts it anew for each category, which drops any draft in the old one.
  // All categories share one panel id, so only the chosen tab may point to it; the panels of the
  // others do not exist.
  return (
    <Modal ref={dialog} open={open} labelledBy={id} className={styles.dialog} onClose={onClose}>
      <header className={styles.head}>
        <h2 id={id}>{t('settings.title')}</h2>
        <IconButton
          icon="close"
          label={t('common.close')}
          title={t('common.closeHint')}
          onClick={() => dialog.current?.close()}
        />
      </header>
      <div className={styles.body}>
        <div className={styles.tabs}>
          <Tabs
            upright
            label={t('settings.categories')}
            value={chosen}
            tabs={settingsTabs.map((tab) => ({
              value: tab.id,
              id: `${id}${tab.id}`,
              panel: tab.id === chosen ? `${id}panel` : undefined,
              icon: tab.icon,
              label: t(`settings.tabs.${tab.id}`),
            }))}
            onChange={setChosen}
          />
        </div>
        <div key={chosen} id={`${id}panel`} className={styles.panel} role="tabpanel" aria-labelledby={`${id}${chosen}`}>
          <SettingsPanel tab={chosen} inputs={inputs} />
        </div>
      </div>
    </Modal>
  );
}
