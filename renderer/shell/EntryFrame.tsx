/*
 * Lays out two halves: a card that the caller fills through `brand`, `children` and `footer`, and
 * an aside that is the same for every caller, built from `features` and the texts.
 */
import type { ReactNode } from 'react';
import { Badge } from '../kit/Badge';
import { BrandMark } from '../kit/BrandMark';
import type { IconName } from '../kit/icons';
import { useTexts } from '../kit/texts/texts';
import type { Tint } from '../kit/look/tints';
import styles from './EntryFrame.module.css';

/**
 * Each name leads to two texts, as `materials` gives `design.signIn.materials` and
 * `design.signIn.materialsDetail`, so a new entry needs both. The order here is the order on the
 * screen.
 */
const features = [
  ['materials', 'book', 'blue'],
  ['organise', 'exam', 'indigo'],
  ['exchange', 'chat', 'teal'],
] as const satisfies readonly (readonly [string, IconName, Tint])[];

interface EntryFrameProps {
  /** What stands at the top of the card. */
  readonly brand: ReactNode;
  /**
   * When it is left out, the footer element is still rendered, only without content.
   */
  readonly footer?: ReactNode;
  readonly children: ReactNode;
}

/** What a signed-out person sees: a card with the next step, and beside it what the app is for. */
export function EntryFrame({ brand, footer, children }: EntryFrameProps) {
  const t = useTexts();
  return (
    <div className={styles.frame}>
      <main className={styles.card}>
        <div className={styles.brand}>{brand}</div>
        <div className={styles.content}>{children}</div>
        <footer className={styles.footer}>{footer}</footer>
      </main>
      <aside className={styles.side} aria-label={t('design.signIn.label')}>
        <div>
          <p className={styles.eyebrow}>{t('design.signIn.label')}</p>
          <h2>{t('design.signIn.aside')}</h2>
          <ul>
            {features.map(([feature, icon, tint]) => (
              <li key={feature}>
                <Badge tint={tint} icon={icon} />
                <span>
                  <strong>{t(`design.signIn.${feature}`)}</strong>
                  {t(`design.signIn.${feature}Detail`)}
                </span>
              </li>
            ))}
          </ul>
        </div>
        <BrandMark size={420} />
      </aside>
    </div>
  );
}
