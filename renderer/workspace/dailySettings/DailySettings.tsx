/*
 * Keeps the save state of the settings dialog and decides when it may close. The form hands its
 * values to save, which waits for settings.save and then either reports them and closes the dialog
 * or marks the form as failed. Cancel and the head's close button go through one guarded close.
 */
import { useId, useRef, useState } from 'react';
import type { NamedDailyPreferences } from '../../../bridge/today';
import { DialogHead } from '../../kit/DialogHead';
import { Modal } from '../../kit/Modal';
import { useTexts } from '../../kit/texts/texts';
import type { DailySettingsDialogProps } from '../DailySettingsDialog';
import { DailySettingsForm } from './DailySettingsForm';

/**
 * Shown as long as settings.preferences is null or undefined.
 */
const standard: NamedDailyPreferences = { weather: false, city: null, digest: true, motion: 'system' };

/** The dialog around the form. While it saves, nothing closes it. */
export function DailySettings({ open, settings, initialWeather, onClose, onSaved }: DailySettingsDialogProps) {
  const t = useTexts();
  const heading = useId();
  const dialog = useRef<HTMLDialogElement>(null);
  const [state, setState] = useState<'idle' | 'saving' | 'failed'>('idle');
  const saving = state === 'saving';
  const close = () => {
    if (!saving) dialog.current?.close();
  };
  const save = async (preferences: NamedDailyPreferences) => {
    setState('saving');
    const saved = await settings.save(preferences);
    setState(saved ? 'idle' : 'failed');
    // A failed save leaves the dialog open with the form still mounted, so what was entered is
    // kept for another try.
    if (!saved) return;
    onSaved?.(preferences);
    dialog.current?.close();
  };
  const known = settings.preferences ?? standard;
  return (
    <Modal
      ref={dialog}
      open={open}
      labelledBy={heading}
      closedBy={saving ? 'none' : 'closerequest'}
      onClose={() => {
        // Clears a failure, so that its message is not still there at the next opening.
        setState('idle');
        onClose();
      }}
    >
      <DialogHead id={heading} icon="sliders" title={t('daily.settings')} onClose={close} />
      <DailySettingsForm
        preferences={initialWeather === undefined ? known : { ...known, weather: initialWeather }}
        saving={saving}
        failed={state === 'failed'}
        placeFirst={initialWeather === true}
        onSave={(preferences) => void save(preferences)}
        onCancel={close}
      />
    </Modal>
  );
}
