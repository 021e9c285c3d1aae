/*
 * Maps a category id to its content, for the dialog and the page alike. Inputs are handed only to
 * the panels that take them; the others get their data from hooks.
 */
import { OutlookConnection } from '../mail/outlook/OutlookConnection';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { AllgemeinPanel } from './AllgemeinPanel';
import { DarstellungPanel } from './DarstellungPanel';
import { DatenPanel } from './DatenPanel';
import { KontoPanel } from './KontoPanel';
import { Rows } from './Rows';
import type { SettingsTab } from './settingsTabs';
import { TourRow } from './TourRow';
import { UeberPanel } from './UeberPanel';

interface SettingsPanelProps {
  readonly tab: SettingsTab;
  readonly inputs: SettingsInputs;
}

/** The settings of one category. */
export function SettingsPanel({ tab, inputs }: SettingsPanelProps) {
  // There is no default, so a new tab id needs a case here or its panel stays empty.
  switch (tab) {
    case 'allgemein':
      return <AllgemeinPanel {...inputs} />;
    case 'darstellung':
      return <DarstellungPanel />;
    case 'konto':
      return <KontoPanel />;
    // The same tour row also stands in the account category, so it must cope with being mounted
    // twice on the page.
    case 'hilfe':
      return (
        <Rows>
          <TourRow />
        </Rows>
      );
    case 'daten':
      return <DatenPanel {...inputs} />;
    case 'ueber':
      return <UeberPanel {...inputs} />;
    case 'outlook':
      return <OutlookConnection inSettings />;
  }
}
