/*
 * Draws a label beside a spinner while busy, otherwise beside an image icon. The img role is left
 * out while busy, so a query for that role finds it only after loading.
 */
import { Icon } from '../kit/Icon';
import { Spinner } from '../kit/Spinner';
import styles from './ExamImage.module.css';

interface ImagePlaceholderProps {
  readonly label: string;
  readonly title?: string | undefined;
  readonly busy?: boolean;
}

/** Stands where an image is not shown, or not yet. */
export const ImagePlaceholder = ({ label, title, busy = false }: ImagePlaceholderProps) => (
  <span
    className={styles.placeholder}
    role={busy ? undefined : 'img'}
    aria-label={label}
    title={title}
    aria-busy={busy}
  >
    {busy ? <Spinner /> : <Icon name="image" />}
    {label}
  </span>
);
