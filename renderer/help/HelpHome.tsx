/*
 * Lays out the start page of the help: the area on screen with its tour and articles, the
 * introduction, the articles of the other areas, and two offers for further help. Articles are
 * opened through onOpen, which stays inside the help, while tours and the tech chat go through
 * onLeave. Only the community link is opened right here, through the main process.
 */
import type { TextKey } from '../../texts';
import { ActionButton } from '../kit/ActionButton';
import { Badge } from '../kit/Badge';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import { ArticleRow } from './ArticleRow';
import { articlesOf, type HelpArticle } from './articles';
import { areaSpec, helpAreas, type HelpArea } from './helpAreas';
import type { HelpExit } from './HelpPanel';
import styles from './HelpPanel.module.css';
import { tourOf } from './tours';
import { useTourThere } from './useTourThere';

interface HelpHomeProps {
  readonly area: HelpArea;
  /**
   * The link to open, or null while there is none; the community section is shown in both cases.
   */
  readonly community: string | null;
  readonly onOpen: (article: HelpArticle) => void;
  readonly onLeave: (exit: HelpExit) => void;
}

/** What the help offers before anybody searches: first what is on screen, then everything else. */
export function HelpHome({ area, community, onOpen, onLeave }: HelpHomeProps) {
  const t = useTexts();
  // Shared by the area on screen and the other topics, so that their rows look and act alike.
  const rows = (of: HelpArea) => (
    <ul>
      {articlesOf(of).map((article) => (
        <ArticleRow key={article.id} article={article} onOpen={onOpen} />
      ))}
    </ul>
  );
  // The topics skip the area on screen, whose articles already stand in the first section, and
  // areas without articles, which would leave a heading over an empty list.
  return (
    <>
      <section>
        <h3 className={styles.label}>{t('help.here')}</h3>
        <CurrentArea area={area} onLeave={onLeave} />
        {rows(area)}
      </section>
      <section className={styles.offer}>
        <div>
          <h3>{t('help.intro.title')}</h3>
          <p>{t('help.intro.text')}</p>
        </div>
        <ActionButton type="button" onClick={() => onLeave('onboarding')}>
          {t('help.intro.start')}
        </ActionButton>
      </section>
      <section>
        <h3 className={styles.label}>{t('help.allTopics')}</h3>
        {helpAreas
          .filter((spec) => spec.area !== area && articlesOf(spec.area).length > 0)
          .map((spec) => (
            <div key={spec.area} className={styles.topic}>
              <h4>
                <Icon name={spec.icon} />
                {t(spec.label)}
              </h4>
              {rows(spec.area)}
            </div>
          ))}
      </section>
      <section className={styles.offer}>
        <div>
          <p>{t('help.techchat.eyebrow')}</p>
          <h3>{t('help.techchat.title')}</h3>
          <p>{t('help.techchat.text')}</p>
        </div>
        <ActionButton type="button" onClick={() => onLeave('techchat')}>
          {t('help.techchat.open')}
        </ActionButton>
      </section>
      <Community link={community} />
    </>
  );
}

/**
 * Names the area on screen and offers its tour. An area without a tour gets no button, while a
 * tour that cannot run now gets a disabled one whose title says why.
 */
function CurrentArea({ area, onLeave }: Pick<HelpHomeProps, 'area' | 'onLeave'>) {
  const t = useTexts();
  const { icon, label } = areaSpec(area);
  const tour = tourOf(area);
  // Called even when the area has no tour, since a hook must not depend on a condition.
  const isThere = useTourThere(tour);
  // 'general' has no lead text. Ruling it out narrows the area, so that the key built from it can
  // be checked against TextKey while compiling.
  return (
    <div className={styles.here}>
      <Badge tint="orange" icon={icon} />
      <div>
        <h4>{t(label)}</h4>
        {area !== 'general' && <p>{t(`help.areaLead.${area}` satisfies TextKey)}</p>}
      </div>
      {tour && (
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={!isThere}
          title={isThere ? undefined : t('help.tourUnavailable')}
          onClick={() => onLeave(tour)}
        >
          {t('help.startTour')}
        </ActionButton>
      )}
    </div>
  );
}

/**
 * The note and the button both depend on the link: with null the section says that the community
 * is unavailable and shows a label in the button's place.
 */
function Community({ link }: { readonly link: string | null }) {
  const t = useTexts();
  const toast = useToast();
  // Takes the link as an argument because the button exists only where link is not null, so that
  // no second check is needed here.
  const open = async (invitation: string) => {
    // The page cannot tell by itself whether the link opened, so it waits for the answer and shows
    // a toast only when that is not ok.
    const answer = await window.api.openExternal(invitation);
    if (!answer.ok) toast.error(t('help.community.failed'));
  };
  return (
    <section className={styles.offer}>
      <div>
        <p>{t('help.community.eyebrow')}</p>
        <h3>{t('help.community.title')}</h3>
        <p>{t('help.community.text')}</p>
        <p>{t(link === null ? 'help.community.unavailable' : 'help.community.note')}</p>
      </div>
      {link === null ? (
        <span className={styles.soon}>
          <Icon name="history" />
          {t('help.community.soon')}
        </span>
      ) : (
        <ActionButton type="button" onClick={() => void open(link)}>
          {t('help.community.open')}
        </ActionButton>
      )}
    </section>
  );
}
