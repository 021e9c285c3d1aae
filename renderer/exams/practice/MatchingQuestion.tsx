/*
 * Lets the trainee match each source with a target through a dropdown of its own. The assignments
 * belong to the caller: a selection is only reported through onAssign, and the dropdown shows the
 * new target once it comes back in the props. The same progress sentence is put below the list and
 * handed to SaidOnce.
 */
import { Dropdown, Option } from '@fluentui/react-components';
import { useId } from 'react';
import type { MatchingView, Match } from '../../../bridge/practice';
import { Icon } from '../../kit/Icon';
import { SaidOnce } from '../../kit/SaidOnce';
import { useTexts } from '../../kit/texts/texts';
import { RichText } from '../../richText/RichText';
import { QuestionPrompt } from '../questionPage/QuestionPrompt';
import styles from './MatchingQuestion.module.css';
import practice from './Practice.module.css';

interface MatchingQuestionProps {
  readonly question: MatchingView;
  /**
   * Holds one entry for each matched source. A source without a match has to be absent, because
   * the length of this list is what the progress counts.
   */
  readonly assignments: readonly Match[];
  readonly disabled: boolean;
  /** Without a target, the source's match is taken back. */
  readonly onAssign: (sourceKey: string, targetKey?: string) => void;
}

/** A question in which each thing at the left gets one out of a list. */
export function MatchingQuestion({ question, assignments, disabled, onAssign }: MatchingQuestionProps) {
  const t = useTexts();
  // Prefix for the ids in this question. The group is labelled by the prompt, and each dropdown by
  // its source's text through the id followed by the source key.
  const id = useId();
  const { prompt, sources, targets } = question;
  const progress = t('questions.matchingProgress', { assigned: assignments.length, total: sources.length });
  return (
    <>
      <QuestionPrompt id={id} content={prompt} />
      <p className={practice.hint}>{t('questions.matchingHint')}</p>
      <div role="group" aria-labelledby={id}>
        <ol className={styles.sources}>
          {sources.map(({ key, content }) => {
            // Undefined for a source that has no match yet. No target is found then either, so the
            // dropdown selects the option with the empty value and is flagged by data-empty.
            const assigned = assignments.find(({ sourceKey }) => sourceKey === key)?.targetKey;
            const target = targets.find((each) => each.key === assigned);
            // Serves as the text of the empty option and, without a target, as the dropdown's
            // value too. Picking that option yields an empty string, which becomes undefined for
            // onAssign and so takes the match back.
            const none = t(target ? 'questions.matchingClear' : 'questions.matchingSelect');
            return (
              <li key={key}>
                <RichText id={`${id}${key}`} html={content.html} images={content.images} />
                <Icon name="arrow" className={styles.arrow} />
                <Dropdown
                  className={`product-field ${styles.targets ?? ''}`}
                  aria-labelledby={`${id}${key}`}
                  disabled={disabled}
                  value={target?.label ?? none}
                  selectedOptions={[target?.key ?? '']}
                  data-empty={!target || undefined}
                  onOptionSelect={(_, { optionValue }) => onAssign(key, optionValue || undefined)}
                >
                  <Option value="">{none}</Option>
                  {targets.map((each) => (
                    <Option key={each.key} value={each.key}>
                      {each.label}
                    </Option>
                  ))}
                </Dropdown>
              </li>
            );
          })}
        </ol>
      </div>
      <p className={practice.hint}>{progress}</p>
      <SaidOnce sentence={progress} />
    </>
  );
}
