/*
 * Shows one help article: a way back, its area, title, summary and body, and at the end a hint
 * about its tour if it has one. The texts are resolved through say, and the body is split into
 * paragraphs and lists. Starting a tour happens through onLeave, which takes the tour's id as the
 * way out of the help.
 */
import { useEffect, useRef } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { Notice } from '../kit/Notice';
import { useTexts } from '../kit/texts/texts';
import { bodyBlocks, type HelpArticle } from './articles';
import { areaSpec, type HelpArea } from './helpAreas';
import type { HelpExit } from './HelpPanel';
import styles from './HelpPanel.module.css';
import { tourOf, type TourId } from './tours';
import { useSay } from './useSay';
import { useTourThere } from './useTourThere';

interface ArticleViewProps {
  readonly article: HelpArticle;
  /** What is on screen. */
  readonly area: HelpArea;
  readonly onBack: () => void;
  readonly onLeave: (exit: HelpExit) => void;
}

export function ArticleView({ article, area, onBack, onLeave }: ArticleViewProps) {
  const t = useTexts();
  const say = useSay();
  const heading = useRef<HTMLHeadingElement>(null);
  const { icon, label } = areaSpec(article.area);
  // Moves the focus to the title whenever another article is shown, so that keyboard and screen
  // reader go on from there. The heading can take it because of its tabIndex of -1, and
  // preventScroll leaves the scroll position to the surrounding panel.
  useEffect(() => heading.current?.focus({ preventScroll: true }), [article]);
  return (
    <article className={styles.article}>
      <ActionButton type="button" className="ghost btn-sm" onClick={onBack}>
        <Icon name="back" />
        {t('help.backToTopics')}
      </ActionButton>
      <p className={styles.area}>
        <Icon name={icon} />
        {t(label)}
      </p>
      <h3 ref={heading} tabIndex={-1}>
        {say(article.title)}
      </h3>
      <p className={styles.lead}>{say(article.summary)}</p>
      {bodyBlocks(say(article.body)).map((block, index) =>
        block.kind === 'list' ? (
          <ul key={index}>
            {block.items.map((item) => (
              <li key={item}>{item}</li>
            ))}
          </ul>
        ) : (
          <p key={index}>{block.text}</p>
        ),
      )}
      {article.tour && <TourHint tour={article.tour} area={area} label={t(label)} onLeave={onLeave} />}
    </article>
  );
}

interface TourHintProps extends Pick<ArticleViewProps, 'area' | 'onLeave'> {
  readonly tour: TourId;
  /** The name of the article's area. */
  readonly label: string;
}

/** The way to the tour, or the reason why it has to wait. */
function TourHint({ tour, area, label, onLeave }: TourHintProps) {
  const t = useTexts();
  // Called before any branch, since hooks must run in the same order on each render.
  const isThere = useTourThere(tour);
  const isIntroduction = tour === 'onboarding';
  // The introduction belongs to no single area and so counts as here everywhere. Any other tour
  // must be the one of the area on screen, which may differ from the article's own area: an
  // article on exams read while the mail is showing gets the notice that names its area.
  const isHere = isIntroduction || tour === tourOf(area);
  // Both are needed. A tour that is here but not there gets the notice that it is unavailable.
  if (isHere && isThere) {
    return (
      <ActionButton type="button" onClick={() => onLeave(tour)}>
        {t(isIntroduction ? 'help.intro.start' : 'help.showTour')}
      </ActionButton>
    );
  }
  return (
    <Notice tone="info" icon="info">
      {isHere ? t('help.tourUnavailable') : t('help.tourElsewhere', { area: label })}
    </Notice>
  );
}
