import type { RichContent } from '../../../bridge/player';
import { RichText } from '../../richText/RichText';
import styles from './ChoiceOptions.module.css';

/** What is asked. */
export const QuestionPrompt = ({ id, content }: { readonly id?: string; readonly content: RichContent }) => (
  <RichText id={id} className={styles.prompt} html={content.html} images={content.images} />
);
