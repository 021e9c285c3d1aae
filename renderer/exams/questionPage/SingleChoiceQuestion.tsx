import { useId } from 'react';
import type { SingleChoiceView } from '../../../bridge/player';
import { RichText } from '../../richText/RichText';
import styles from './SingleChoiceQuestion.module.css';

interface SingleChoiceQuestionProps {
  readonly view: SingleChoiceView;
  readonly selectedKey: string | null;
  readonly disabled: boolean;
  readonly onSelect: (key: string) => void;
}

/** A question with the options of which one can be chosen. */
export function SingleChoiceQuestion({ view, selectedKey, disabled, onSelect }: SingleChoiceQuestionProps) {
  const id = useId();
  const { prompt, options } = view;
  return (
    <>
      <RichText id={id} className={styles.prompt} html={prompt.html} images={prompt.images} />
      <div className={styles.options} role="radiogroup" aria-labelledby={id}>
        {options.map(({ key, content }) => (
          <label key={key} className={styles.option}>
            <input
              type="radio"
              name={`${id}option`}
              checked={key === selectedKey}
              disabled={disabled}
              onChange={() => onSelect(key)}
            />
            <RichText html={content.html} images={content.images} />
          </label>
        ))}
      </div>
    </>
  );
}
