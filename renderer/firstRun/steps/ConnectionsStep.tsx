/*
 * Lists three services, each with one button that opens it inside the app and one that opens it
 * outside. Opening inside leaves the setup, so the record is kept first and the dialogs are closed
 * before the app goes to the service's section. Opening outside leaves the setup as it stands and
 * only reports a failure.
 */
import type { EmbeddedSite } from '../../../bridge/sites';
import type { IconName } from '../../kit/icons';
import { closeAllDialogs } from '../../kit/page/dialogs';
import { RowList } from '../../kit/RowList';
import { useTexts } from '../../kit/texts/texts';
import { SettingsRow } from '../../settings/SettingsRow';
import type { FirstRunExperienceProps } from '../FirstRunExperience';
import { PlanInPlace } from '../PlanInPlace';
import type { Setup } from '../Setup';
import { SetupAction } from '../SetupAction';
import { savedPlan, type SetupState } from '../setupState';
import styles from './Steps.module.css';

interface ConnectionsStepProps extends FirstRunExperienceProps {
  readonly setup: Setup;
  readonly state: SetupState;
}

/**
 * "as const" keeps the literal names from which Service is derived, while "satisfies" still checks
 * them against the known sites and icons.
 */
const services = [
  { site: 'lernzeitkonto', icon: 'hourglass' },
  { site: 'simpleclub', icon: 'graduationCap' },
  { site: 'outlook', icon: 'mail' },
] as const satisfies readonly { readonly site: EmbeddedSite; readonly icon: IconName }[];

type Service = (typeof services)[number]['site'];

/** The services beside the platform, where one signs in oneself. */
export function ConnectionsStep({ setup, state, onGoTo, onOpenOutlook }: ConnectionsStepProps) {
  const t = useTexts();
  const busy = state.busy !== null;

  const open = async (site: Service) => {
    // Nothing is closed and nothing opened unless the record could be kept.
    if (!(await setup.keep({}))) return;
    setup.close(true);
    // The settings may still lie below, and the service would open behind them.
    closeAllDialogs();
    // Outlook needs two calls, the section first and then the mail view; the others are reached by
    // their section alone, "learn" for simpleclub and the site's own name for lernzeitkonto.
    if (site === 'outlook') {
      onGoTo({ section: 'mail' });
      onOpenOutlook();
    } else onGoTo({ section: site === 'simpleclub' ? 'learn' : site });
  };
  const openOutside = async (site: Service) => {
    // Takes away an earlier message, so that one seen afterwards belongs to this attempt.
    setup.report(null);
    const { ok } = await window.api.embeddedCommand(site, 'external');
    if (!ok) setup.report('serviceFailed');
  };

  return (
    <>
      {savedPlan(state) && <PlanInPlace />}
      <RowList>
        {services.map(({ site, icon }) => {
          const name = site === 'outlook' ? 'Outlook Web' : t(`embedded.${site}.name`);
          // The buttons are called the same in each row, so the service's name goes into what a
          // screen reader says.
          const shared = { about: name, busy };
          return (
            <SettingsRow key={site} icon={icon} label={name} hint={t('firstRun.connectionUnknown')}>
              <SetupAction {...shared} label={t('firstRun.openService')} action={() => void open(site)} />
              <SetupAction
                {...shared}
                label={t('firstRun.browser')}
                icon="externalLink"
                action={() => void openOutside(site)}
              />
            </SettingsRow>
          );
        })}
      </RowList>
      <p className={styles.hint}>{t('firstRun.connectionsOptional')}</p>
    </>
  );
}
