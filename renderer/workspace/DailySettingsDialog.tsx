import { useState } from 'react';
import type { NamedDailyPreferences } from '../../bridge/today';
import { onDemand } from '../kit/onDemand';
import type { DailyPreferencesState } from './useDailyPreferences';

export interface DailySettingsDialogProps {
  readonly open: boolean;
  readonly settings: DailyPreferencesState;
  /** Whether the weather is ticked at first, whatever is saved. */
  readonly initialWeather?: boolean | undefined;
  readonly onClose: () => void;
  readonly onSaved?: ((preferences: NamedDailyPreferences) => void) | undefined;
}

const DailySettings = onDemand(async () => (await import('./dailySettings/DailySettings')).DailySettings);

/** Changes how Today is set up. It loads when it is first opened. */
export function DailySettingsDialog(props: DailySettingsDialogProps) {
  const [opened, setOpened] = useState(props.open);
  if (props.open && !opened) setOpened(true);
  return opened && <DailySettings {...props} />;
}
