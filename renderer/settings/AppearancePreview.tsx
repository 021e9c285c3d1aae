/*
 * Draws a miniature window from the same Chip and Icon components that the app uses, with
 * translated words and shapes from its own style sheet. It takes no props and holds no state.
 */
import { Chip } from '../kit/Chip';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import styles from './AppearancePreview.module.css';

/** The window in small. The colours and letters are its own, so they follow every choice. */
export function AppearancePreview() {
  const t = useTexts();
  // The whole tree is hidden from assistive technology, so nothing in here may take focus or carry
  // information that is not given elsewhere.
  return (
    <div className={styles.window} aria-hidden>
      <div className={styles.rail}>
        {(['today', 'book', 'mail'] as const).map((icon) => (
          <span key={icon}>
            <Icon name={icon} size={14} />
          </span>
        ))}
      </div>
      <div className={styles.sheet}>
        <strong>{t('today.title')}</strong>
        <i className={styles.line} />
        <div className={styles.row}>
          <Chip>{t('common.new')}</Chip>
          <i className={styles.line} />
        </div>
        <div className={styles.row}>
          <i className={styles.primary} />
          <i className={styles.plain} />
        </div>
      </div>
    </div>
  );
}
