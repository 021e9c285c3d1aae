/*
 * Lays out a run that can still be answered: the current question, how many are answered, and the
 * button that ends the run. The run is the single source of what is shown, and the answer inputs
 * are controlled by it. A change travels up through the handlers with the question's id, and comes
 * back down as a new run.
 */
import type { PracticeRecord } from '../../../bridge/practice';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { QuestionProgress } from '../questionPage/QuestionPage';
import { SingleChoiceQuestion } from '../questionPage/SingleChoiceQuestion';
import { MatchingQuestion } from './MatchingQuestion';
import { MultipleChoiceQuestion } from './MultipleChoiceQuestion';
import { PracticePage, type PracticePageProps } from './PracticePage';
import { answeredCount, chosenOf, currentQuestion, matchesOf, tickedOf } from './practiceRun';

/**
 * The first argument is the question's id, so the owner need not ask which question is on screen.
 * Ticking hands over the whole list of chosen keys rather than the one that changed; an assignment
 * may come without a target.
 */
export interface AnswerHandlers {
  readonly onChoose: (id: string, key: string) => void;
  readonly onTick: (id: string, keys: readonly string[]) => void;
  readonly onAssign: (id: string, sourceKey: string, targetKey?: string) => void;
}

/**
 * The index is left out because it is taken from run.current, which leaves callers no second
 * position to keep in step.
 */
interface PracticeRunLayoutProps extends Omit<PracticePageProps, 'index'>, AnswerHandlers {
  readonly practice: PracticeRecord;
  /** The time is up. */
  readonly locked: boolean;
  readonly onFinish: () => void;
}

/** A run that is open. */
export function PracticeRunLayout(props: PracticeRunLayoutProps) {
  const { practice, run, onFinish } = props;
  const t = useTexts();
  const question = currentQuestion(practice, run);
  // Counts over the whole run, so moving between questions does not alter it; the total is the
  // length of run.order.
  const answered = answeredCount(run);
  return (
    <PracticePage
      {...props}
      index={run.current}
      question={question}
      status={t(run.answers[question.id] === undefined ? 'practice.run.unanswered' : 'practice.run.answered')}
      actions={
        <>
          <QuestionProgress listed>
            {t('practice.run.progress', { answered, total: run.order.length })}
          </QuestionProgress>
          <ActionButton type="button" onClick={onFinish}>
            <Icon name="flag" />
            {t('practice.run.finish')}
          </ActionButton>
        </>
      }
    >
      <Answer {...props} question={question} />
    </PracticePage>
  );
}

interface AnswerProps extends Pick<PracticeRunLayoutProps, 'run' | 'locked'>, AnswerHandlers {
  readonly question: ReturnType<typeof currentQuestion>;
}

/** What the question is answered with. */
function Answer({ run, question, locked, onChoose, onTick, onAssign }: AnswerProps) {
  // The id also serves as the React key below. Two neighbouring questions of the same kind would
  // otherwise share one component instance, and whatever it holds locally would carry over to the
  // next question.
  const { id } = question;
  switch (question.kind) {
    case 'single-choice':
      // With nothing chosen yet, undefined becomes null, so the question gets an explicit empty
      // selection.
      return (
        <SingleChoiceQuestion
          key={id}
          view={question.view}
          selectedKey={chosenOf(run, id) ?? null}
          disabled={locked}
          onSelect={(key) => onChoose(id, key)}
        />
      );
    case 'multiple-choice':
      return (
        <MultipleChoiceQuestion
          key={id}
          question={question.view}
          selectedKeys={tickedOf(run, id)}
          disabled={locked}
          onChange={(keys) => onTick(id, keys)}
        />
      );
    case 'matching':
      return (
        <MatchingQuestion
          key={id}
          question={question.view}
          assignments={matchesOf(run, id)}
          disabled={locked}
          onAssign={(sourceKey, targetKey) => onAssign(id, sourceKey, targetKey)}
        />
      );
  }
}
