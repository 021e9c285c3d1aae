import { useId } from 'react';
import type { RichContent } from '../../../bridge/player';
import { RichText } from '../../richText/RichText';
import styles from './ChoiceOptions.module.css';

interface ChoiceOptionsProps {
  /** Of radio buttons one can be chosen, of check boxes any number. */
  readonly type: 'radio' | 'checkbox';
  /** The ids of what names the options. */
  readonly labelledBy: string;
  readonly options: readonly { readonly key: string; readonly content: RichContent }[];
  readonly chosen: readonly string[];
  readonly disabled: boolean;
  readonly onChange: (key: string) => void;
}

/** The options of a question, one below the other; each can be pressed on its whole row. */
export function ChoiceOptions({ type, labelledBy, options, chosen, disabled, onChange }: ChoiceOptionsProps) {
  const name = useId();
  return (
    <div className={styles.options} role={type === 'radio' ? 'radiogroup' : 'group'} aria-labelledby={labelledBy}>
      {options.map(({ key, content }) => (
        <label key={key} className={styles.option}>
          <input
            type={type}
            name={name}
            checked={chosen.includes(key)}
            disabled={disabled}
            onChange={() => onChange(key)}
          />
          <RichText html={content.html} images={content.images} />
        </label>
      ))}
    </div>
  );
}
