/*
 * Surrounds an open site with its controls: summary and buttons in the top bar, and a stage that
 * holds the place where the site lies. Host, failure and loading come from the state passed in;
 * the buttons only send commands, and their effect is not stored here. The class plans add a
 * button, a status and a dialog of their own, drawn beside the rest.
 */
import type { LearningContext } from '../../bridge/learningTime';
import type { EmbeddedCommand, EmbeddedSiteState } from '../../bridge/sites';
import { IconButton } from '../kit/IconButton';
import type { PathEntry } from '../kit/path';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useLearningContext } from '../workspace/learningTime';
import { useSnapshots } from '../workspace/useSnapshots';
import type { SectionSite } from './sectionSites';
import { SiteLoading } from './SiteLoading';
import { SiteStage } from './SiteStage';
import { useClassPlans } from './useClassPlans';

interface EmbeddedSiteViewProps {
  readonly site: SectionSite;
  readonly name: string;
  readonly state: EmbeddedSiteState;
  readonly active: boolean;
  readonly root: PathEntry;
  /** What is learned on the site, if anything. */
  readonly learning: LearningContext | null;
}

/** An open site in its area, and what can be done with it. */
export function EmbeddedSiteView({ site, name, state, active, root, learning }: EmbeddedSiteViewProps) {
  const t = useTexts();
  const { host, failed, loading } = state;
  // False as well while there are no snapshots.
  const offered = useSnapshots()?.learningAudience === 'offered';
  // Hooks must run on each render, so the conditions go in as an argument: the plans are offered
  // for one site only, and not while it has failed.
  const plans = useClassPlans(offered && site === 'simpleclub' && !failed, active);
  // While the site has failed, null is passed in place of the learning context, since nothing can
  // be learned there.
  useLearningContext(failed ? null : learning, active);
  const command = (what: EmbeddedCommand) => void window.api.embeddedCommand(site, what);

  // The first case that applies wins: the status of the plans, then a failure, then a host that is
  // not known yet.
  const summary = (): string => {
    if (plans.status !== null) return plans.status;
    if (failed) return t('embedded.unreachable', { name });
    if (host === null) return t('embedded.loading', { name });
    // The path already shows the root's label. If the name is the same, the host alone is enough,
    // as in "lernzeitkonto.test"; otherwise both are given, as in "simpleclub · simpleclub.test".
    return name === root.label ? host : t('embedded.on', { name, host });
  };

  return (
    <>
      <TopBarContent
        path={[root]}
        summary={summary()}
        actions={
          <>
            {plans.button}
            <IconButton icon="refresh" label={t('embedded.reload', { name })} onClick={() => command('reload')} />
            <IconButton icon="externalLink" label={t('embedded.external')} onClick={() => command('external')} />
            <IconButton icon="close" label={t('embedded.close', { name })} onClick={() => command('close')} />
          </>
        }
      />
      <SiteStage site={site} active={active} failed={failed}>
        {failed ? (
          <StateMessage
            icon="alert"
            tone="error"
            text={t('embedded.unreachable', { name })}
            action={{ label: t('embedded.reloadAction'), onClick: () => command('reload') }}
          />
        ) : (
          // Once it has loaded, the site lies over it.
          loading && <SiteLoading name={name} />
        )}
      </SiteStage>
      {plans.dialog}
    </>
  );
}
