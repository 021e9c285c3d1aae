/*
 * Puts a prompt above its radio options. The choice is kept by the caller, who passes it in and
 * hears of a new one through `onSelect`.
 */
import { useId } from 'react';
import type { SingleChoiceView } from '../../../bridge/player';
import { ChoiceOptions } from './ChoiceOptions';
import { QuestionPrompt } from './QuestionPrompt';

interface SingleChoiceQuestionProps {
  readonly view: SingleChoiceView;
  /**
   * Null while nothing is chosen; the options then get an empty list.
   */
  readonly selectedKey: string | null;
  readonly disabled: boolean;
  readonly onSelect: (key: string) => void;
}

/** A question with the options of which one can be chosen. */
export function SingleChoiceQuestion({ view, selectedKey, disabled, onSelect }: SingleChoiceQuestionProps) {
  // Ties the options to the prompt that names them.
  const id = useId();
  return (
    <>
      <QuestionPrompt id={id} content={view.prompt} />
      <ChoiceOptions
        type="radio"
        labelledBy={id}
        options={view.options}
        chosen={selectedKey === null ? [] : [selectedKey]}
        disabled={disabled}
        onChange={onSelect}
      />
    </>
  );
}
