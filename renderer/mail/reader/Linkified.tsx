import { withLinks } from '../model/body';
import styles from './Reader.module.css';

/** A text whose addresses open in the person's browser. */
export const Linkified = ({ text }: { readonly text: string }) =>
  withLinks(text).map((part, at) =>
    part.isLink ? (
      <button
        key={at}
        type="button"
        role="link"
        className={styles.link}
        title={part.text}
        onClick={() => void window.api.openExternal(part.text)}
      >
        {part.text}
      </button>
    ) : (
      part.text
    ),
  );
