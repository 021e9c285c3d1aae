/*
 * Shows a web site as an area of the app and decides when it is opened. The site's state comes
 * from useEmbeddedState; an open site gets its view, a closed one a loading text or a start
 * button. A flag for the current visit ties this together: it permits one automatic opening per
 * visit, and leaving the area resets it. Opening by hand, by itself and again after signing in all
 * go through the same function.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { LearningContext } from '../../bridge/learningTime';
import { errorText } from '../kit/texts/errorText';
import type { IconName } from '../kit/icons';
import { PageHeader } from '../kit/PageHeader';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useToast } from '../kit/useToast';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import styles from './EmbeddedSection.module.css';
import { EmbeddedSiteView } from './EmbeddedSiteView';
import type { SectionSite } from './sectionSites';
import { SiteLoading } from './SiteLoading';
import { SiteStart } from './SiteStart';
import { useEmbeddedState } from './useEmbeddedState';

export interface EmbeddedSectionProps {
  readonly site: SectionSite;
  readonly section: 'learn' | 'lernzeitkonto' | 'techchat';
  readonly icon: IconName;
  readonly active: boolean;
  readonly learning?: LearningContext;
}

/** An area that is a web site. It opens by itself, once each time that somebody comes here. */
export function EmbeddedSection({ site, section, icon, active, learning }: EmbeddedSectionProps) {
  const t = useTexts();
  const toasts = useToast();
  const [state, refresh] = useEmbeddedState(site);
  const [opening, setOpening] = useState(false);
  const [signInAwaited, setSignInAwaited] = useState(false);
  /** The site was open, or was to open, since somebody came here. */
  const [openedHere, setOpenedHere] = useState(false);
  // Set while rendering, and the condition turns false once the flag fits, so it cannot loop.
  // Active with an open site: the flag becomes true, and ending the site later leaves it true, so
  // nothing reopens. Inactive: it falls back to false for the next visit.
  if (active ? state?.open === true && !openedHere : openedHere) setOpenedHere(active);

  const name = t(`embedded.${site}.name`);
  const label = t(`nav.${section}`);
  const root = { key: section, label, icon };
  useWindowTitle(active, [label]);

  const open = async () => {
    if (opening) return;
    setOpening(true);
    const answer = await window.api.openEmbedded(site);
    // The state is read again before opening ends. The other way round, the start button could
    // show for a moment although the site is open.
    if (answer.ok) await refresh();
    // Whoever has signed out meanwhile no longer waits for it.
    else if (answer.code !== 'session-changed')
      toasts.error(t('embedded.failed', { name }), { detail: errorText(answer) });
    // Set after each attempt, so a later success also ends the waiting.
    setSignInAwaited(awaitsSignIn(answer));
    setOpening(false);
  };
  useRetryAfterSignIn(signInAwaited && active, () => void open());

  // Compared with false itself: while the state is still unknown, nothing is opened.
  const opensItself = active && state?.open === false && !opening && !openedHere;
  const openByItself = useEffectEvent(() => {
    setOpenedHere(true);
    void open();
  });
  useEffect(() => {
    if (!opensItself) return;
    let wanted = true;
    // Put off to a microtask so that the cleanup can still withdraw it. When React's strict mode
    // runs the effect, its cleanup and the effect again, only the last run opens the site.
    queueMicrotask(() => {
      if (wanted) openByItself();
    });
    return () => {
      wanted = false;
    };
  }, [opensItself]);

  return (
    <main className={styles.page}>
      <PageHeader inBar title={label} />
      {state?.open ? (
        <EmbeddedSiteView
          site={site}
          name={name}
          state={state}
          active={active}
          root={root}
          learning={learning ?? null}
        />
      ) : (
        <>
          <TopBarContent path={[root]} />
          {openedHere && !opening ? (
            <SiteStart site={site} name={name} onOpen={() => void open()} />
          ) : (
            <SiteLoading name={name} />
          )}
        </>
      )}
    </main>
  );
}
