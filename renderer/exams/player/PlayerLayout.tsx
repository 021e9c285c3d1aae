/*
 * Arranges a running attempt into the slots of QuestionColumns: list, question, steps and actions.
 * It derives from the state whether a question is on screen or the platform awaits the final
 * confirmation, and whether this kind of question can be answered here. Picks and steps go out
 * through callbacks, and their results come back as new props. The one thing it remembers itself
 * is whether the low-time warning has ever applied.
 */
import { useState, type Ref } from 'react';
import type { FinishConfirmState, NavigationTarget, QuestionState } from '../../../bridge/player';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { SaidOnce } from '../../kit/SaidOnce';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { QuestionHead } from '../questionPage/QuestionHead';
import { QuestionAside } from '../questionPage/QuestionList';
import { QuestionColumns, QuestionProgress } from '../questionPage/QuestionPage';
import { QuestionSteps } from '../questionPage/QuestionSteps';
import { SingleChoiceQuestion } from '../questionPage/SingleChoiceQuestion';
import { PlayerBanners, type PlayerBannersProps } from './PlayerBanners';
import styles from './PlayerLayout.module.css';
import type { AnswerStatus } from './playerRules';
import { answeredCount, QuestionNavigator } from './QuestionNavigator';
import { SavedState } from './SavedState';

/**
 * The banners' `question` is left out because the layout works it out from `state`; the other
 * banner props pass straight through.
 */
interface PlayerLayoutProps extends Omit<PlayerBannersProps, 'question'> {
  /**
   * In the finish-confirm state there is no question to draw, so a waiting line takes its place.
   */
  readonly state: QuestionState | FinishConfirmState;
  /**
   * The pick to show, which may be newer than what the platform has; null when nothing is picked.
   */
  readonly selectedKey: string | null;
  readonly answerStatus: AnswerStatus;
  /** The next step has something to save. */
  readonly dirty: boolean;
  /** Nothing can be sent now. */
  readonly locked: boolean;
  /**
   * Goes to the question's heading, so the owner can reach that element; it is unset while no
   * question is shown.
   */
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onSelect: (key: string) => void;
  readonly onNavigate: (target: NavigationTarget) => void;
  readonly onFinish: () => void;
  readonly onSkipToQuestion: () => void;
  readonly onOpenDrawer: () => void;
}

/** An attempt that runs: the list of questions, the question on screen, and the ways on. */
export function PlayerLayout(props: PlayerLayoutProps) {
  // `props` is kept whole as well, because PlayerBanners receives all of it with `question` added.
  const { state, selectedKey, answerStatus, dirty, tone, locked, step, disconnected, headingRef } = props;
  const { onSelect, onNavigate, onFinish, onContinue, onSkipToQuestion, onOpenDrawer } = props;
  const t = useTexts();
  // Undefined in the finish-confirm state. The list, the steps and the progress then drop out, and
  // the finish button is disabled because `shown?.canFinish` is undefined.
  const shown = state.kind === 'question' ? state : undefined;
  const question = shown?.question;
  // Also false when there is no question at all, which is why `isHeld` tests for the question
  // separately.
  const isSupported = question?.view.kind === 'single-choice';
  // The platform would lose the change that it holds.
  const isHeld = question !== undefined && !isSupported && question.changePending;
  // Both are needed: low time with a saved answer risks nothing, and an unsaved pick with ample
  // time needs no warning.
  const isAtRisk = tone === 'low' && dirty;
  // Goes from false to true once and stays so until the layout unmounts. After a pick is saved and
  // another made, `isAtRisk` has gone true, false, true, but the sentence given to SaidOnce has
  // not changed, while the visible line follows `isAtRisk`.
  const [wasAtRisk, setWasAtRisk] = useState(false);
  // Setting state while rendering makes React render again at once, before the children. The
  // `!wasAtRisk` test ends that after one extra pass; without it the renders would loop.
  if (isAtRisk && !wasAtRisk) setWasAtRisk(true);

  // The question's token keys the choice list, so a new question gets a fresh component rather
  // than the previous one's local state. The two ways out to the platform depend on `step` and
  // `disconnected` instead of `locked`, so they can stay usable when answering is locked for
  // another reason.
  return (
    <QuestionColumns
      busy={step === 'navigate'}
      questionKey={question?.token}
      list={
        shown && (
          <QuestionAside title={t('examPlayer.questions')}>
            <QuestionNavigator state={shown} locked={locked} onNavigate={onNavigate} onSkip={onSkipToQuestion} />
          </QuestionAside>
        )
      }
      question={
        <>
          <PlayerBanners {...props} question={shown} />
          {shown && question ? (
            <>
              <QuestionHead
                heading={t('examPlayer.position', { current: shown.position, total: shown.total })}
                listLabel={t('examPlayer.questionsShort', { position: shown.position, total: shown.total })}
                title={question.title}
                status={t(question.answered ? 'examPlayer.answered' : 'examPlayer.unanswered')}
                aside={<SavedState status={answerStatus} />}
                locked={locked}
                headingRef={headingRef}
                onOpenDrawer={onOpenDrawer}
              />
              {question.view.kind === 'single-choice' ? (
                <SingleChoiceQuestion
                  key={question.token}
                  view={question.view}
                  selectedKey={selectedKey}
                  disabled={locked}
                  onSelect={onSelect}
                />
              ) : (
                <div className={styles.unsupported} role="alert">
                  <h3>{t('examPlayer.unsupported.title')}</h3>
                  <p>{t(isHeld ? 'examPlayer.unsupported.pendingChange' : 'examPlayer.unsupported.text')}</p>
                  <ActionButton
                    type="button"
                    className="btn-primary"
                    disabled={step !== null || disconnected}
                    onClick={onContinue}
                  >
                    <BusyIcon busy={step === 'continue'} icon="externalLink" />
                    {t('examPlayer.unsupported.continue')}
                  </ActionButton>
                </div>
              )}
            </>
          ) : (
            <p className={styles.waiting} role="status" aria-busy>
              <Spinner />
              {t('examPlayer.finalConfirm.waiting')}
            </p>
          )}
        </>
      }
      steps={
        shown && (
          <QuestionSteps
            busy={step === 'navigate'}
            note={
              // Its room is there before it is: nothing may move under the pointer.
              (shown.timing ?? shown.endMoved) &&
              isSupported && (
                <p className={styles.unsaved}>
                  <span data-shown={isAtRisk}>{t('examPlayer.lowTimeUnsaved')}</span>
                  {/* Heard the first time only: it comes with each choice. */}
                  <SaidOnce sentence={wasAtRisk ? t('examPlayer.lowTimeUnsaved') : null} />
                </p>
              )
            }
            previous={{
              label: t('examPlayer.previous'),
              disabled: locked || !shown.canPrevious || isHeld,
              // Carries no position: the neighbour is relative to the question that is sent along.
              // PlayerSteps.navigate drops a move to the same place only for targets of kind
              // `position`.
              onClick: () => onNavigate({ kind: 'previous' }),
            }}
            next={{
              label: t('examPlayer.next'),
              disabled: locked || !shown.canNext || isHeld,
              // The unsaved pick need not be passed here, since PlayerSteps.navigate reads it from
              // its own screen and sends it with the step.
              onClick: () => onNavigate({ kind: 'next' }),
            }}
          />
        )
      }
      actions={
        <>
          {shown && (
            <QuestionProgress listed={shown.navigation !== undefined}>
              {shown.navigation
                ? t('examPlayer.progress', { answered: answeredCount(shown), total: shown.total })
                : t('examPlayer.progressUnknown')}
            </QuestionProgress>
          )}
          <ActionButton type="button" className="ghost" disabled={step !== null || disconnected} onClick={onContinue}>
            {step === 'continue' && <Spinner />}
            {t('examPlayer.continueInEcampus')}
          </ActionButton>
          <ActionButton type="button" disabled={locked || !shown?.canFinish || isHeld} onClick={onFinish}>
            <BusyIcon busy={step === 'finish'} icon="flag" />
            {t('examPlayer.finishButton')}
          </ActionButton>
        </>
      }
    />
  );
}
