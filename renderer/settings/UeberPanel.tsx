/*
 * Shows the app's name and version, and below them who makes it. The version comes from info,
 * which may still be absent; the row then says that it is loading.
 */
import { makerSiteName } from '../kit/addresses';
import { BrandMark } from '../kit/BrandMark';
import { Chip } from '../kit/Chip';
import { useTexts } from '../kit/texts/texts';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { Rows } from './Rows';
import { SettingsRow } from './SettingsRow';

/** Which app this is. */
export function UeberPanel({ info }: SettingsInputs) {
  const t = useTexts();
  // The comparison with false is deliberate in effect: absent info gives undefined, so the chip
  // does not flash up before it is known whether the app is packaged.
  return (
    <Rows>
      <SettingsRow
        icon={<BrandMark size={18} />}
        label={t('settings.appName')}
        hint={info ? t('settings.version', { version: info.version }) : t('settings.versionLoading')}
      >
        {info?.packaged === false && <Chip>{t('settings.devTag')}</Chip>}
      </SettingsRow>
      <SettingsRow
        icon="info"
        label={t('settings.aboutLead')}
        hint={t('settings.aboutBody', { address: makerSiteName })}
      />
    </Rows>
  );
}
