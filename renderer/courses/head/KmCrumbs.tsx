/*
 * Draws the way to the open level as a row of crumbs with a chevron before each one but the first.
 * A crumb with onSelect becomes a button, and one without it becomes plain text marked as the
 * current location.
 */
import { Fragment } from 'react';
import { useTexts } from '../../kit/texts/texts';
import { KmIcon } from '../listing/KmIcon';
import styles from './KmCrumbs.module.css';

export interface Crumb {
  /**
   * React tells the crumbs apart by this, so it must differ within one path.
   */
  readonly key: string;
  readonly label: string;
  /** Missing for the level that is open. */
  readonly onSelect?: () => void;
}

/** The way to the open level. */
export function KmCrumbs({ crumbs }: { readonly crumbs: readonly Crumb[] }) {
  const t = useTexts();
  return (
    <nav className={styles.crumbs} aria-label={t('courses.km.crumbsLabel')}>
      {crumbs.map(({ key, label, onSelect }, at) => (
        <Fragment key={key}>
          {at > 0 && <KmIcon name="chevR" size={12} />}
          {onSelect ? (
            <button type="button" onClick={onSelect}>
              {label}
            </button>
          ) : (
            <span aria-current="location">{label}</span>
          )}
        </Fragment>
      ))}
    </nav>
  );
}
