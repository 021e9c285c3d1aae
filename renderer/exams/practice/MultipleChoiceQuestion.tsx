/*
 * Shows the prompt, a hint and the options as checkboxes, with prompt and hint together as their
 * label. The ticked keys belong to the caller, who gets the complete new list after each change.
 */
import { useId } from 'react';
import type { MultipleChoiceView } from '../../../bridge/practice';
import { useTexts } from '../../kit/texts/texts';
import { ChoiceOptions } from '../questionPage/ChoiceOptions';
import { QuestionPrompt } from '../questionPage/QuestionPrompt';
import styles from './Practice.module.css';

interface MultipleChoiceQuestionProps {
  readonly question: MultipleChoiceView;
  readonly selectedKeys: readonly string[];
  readonly disabled: boolean;
  readonly onChange: (keys: readonly string[]) => void;
}

/** A question with options of which any number can be ticked. */
export function MultipleChoiceQuestion({ question, selectedKeys, disabled, onChange }: MultipleChoiceQuestionProps) {
  const t = useTexts();
  const id = useId();
  const { prompt, options } = question;
  // Keeps a key if exactly one of two things holds: it was ticked, or it is the one toggled. With
  // A and C ticked, toggling B gives A, B, C, and toggling C gives A. The result follows the order
  // of the options, not that of the clicks.
  const toggle = (toggled: string) =>
    onChange(options.map(({ key }) => key).filter((key) => selectedKeys.includes(key) !== (key === toggled)));
  return (
    <>
      <QuestionPrompt id={id} content={prompt} />
      <p id={`${id}hint`} className={styles.hint}>
        {t('questions.multipleChoiceHint')}
      </p>
      <ChoiceOptions
        type="checkbox"
        labelledBy={`${id} ${id}hint`}
        options={options}
        chosen={selectedKeys}
        disabled={disabled}
        onChange={toggle}
      />
    </>
  );
}
