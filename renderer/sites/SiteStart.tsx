/*
 * Draws a card with a label, a heading, two texts and a button that leaves the opening to the
 * caller. Two of the texts are looked up by the site's key, so a site added to SectionSite needs
 * its own label and text under `embedded`.
 */
import { useId } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import type { SectionSite } from './sectionSites';
import styles from './SiteStart.module.css';

interface SiteStartProps {
  readonly site: SectionSite;
  readonly name: string;
  readonly onOpen: () => void;
}

/** Stands where a site was that the trainee ended, or that did not open. */
export function SiteStart({ site, name, onOpen }: SiteStartProps) {
  const t = useTexts();
  // Ties the section to its heading, with an id that stays unique on the page.
  const title = useId();
  return (
    <section className={styles.card} aria-labelledby={title}>
      <p className={styles.label}>{t(`embedded.${site}.label`)}</p>
      <h2 id={title}>{name}</h2>
      <p>{t(`embedded.${site}.text`)}</p>
      <p className={styles.note}>{t('embedded.note')}</p>
      <ActionButton type="button" className="btn-primary" onClick={onOpen}>
        {t('embedded.open', { name })}
        <Icon name="arrow" />
      </ActionButton>
    </section>
  );
}
