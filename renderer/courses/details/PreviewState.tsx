/*
 * Writes a preview's state as a short text, by the same previewStateText that decides on the
 * caption in ItemPreview; the tick and its style appear with ok alone.
 */
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import type { ItemOffers } from './itemOffers';
import styles from './KmDetailPanel.module.css';
import { previewStateText } from './previewStateText';

/** How far the chosen file's preview has come. */
export function PreviewState({ previewable, entry }: NonNullable<ItemOffers['preview']>) {
  const t = useTexts();
  const { text, ok } = previewStateText(previewable, entry, t);
  return (
    <span className={classWords(styles.state, ok && styles.ok)}>
      {ok && <Icon name="check" size={12} />}
      {text}
    </span>
  );
}
