import { useImperativeHandle, useLayoutEffect, useRef, useState, type Ref, type RefObject } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import type { NavigationTarget } from '../../../bridge/player';
import { SaidOnce } from '../../kit/SaidOnce';
import { useTexts } from '../../kit/texts/texts';
import { useNarrow } from '../../kit/page/useNarrow';
import { QuestionDrawer } from '../questionPage/QuestionDrawer';
import { QuestionPage } from '../questionPage/QuestionPage';
import { TimeLeft } from '../questionPage/TimeLeft';
import { PlayerContent } from './PlayerContent';
import { FinalConfirmation, FinishDialog, LeaveDialog } from './PlayerDialogs';
import { QuestionNavigator } from './QuestionNavigator';
import { usePlayer } from './usePlayer';

/** Goes on from the player. `changed` says that the exam may no longer stand as its record says. */
export type LeavePlayer = (changed: boolean) => void;

export interface ExamPlayerHandle {
  /** Leaves; where that loses an answer, only once the trainee has agreed. */
  readonly requestLeave: (leave: LeavePlayer) => void;
}

interface ExamPlayerProps {
  readonly exam: ExamRecord;
  /** The exams are on screen. */
  readonly active: boolean;
  readonly titleRef: RefObject<HTMLHeadingElement | null>;
  readonly onClose: LeavePlayer;
  /** The exam has changed once more after somebody had left it. */
  readonly onLateChange: () => void;
  readonly ref: Ref<ExamPlayerHandle>;
}

/** An exam as it is taken, question by question. */
export function ExamPlayer2({ exam, active, titleRef, onClose, onLateChange, ref }: ExamPlayerProps) {
  const t = useTexts();
  const narrow = useNarrow();
  const player = usePlayer(exam, active, onLateChange);
  const { steps, view, step, state, question, tone, blocked, locked, dirty } = player;
  /** The question on which the finish was asked for: with the next one, that is over. */
  const [finishing, setFinishing] = useState<string | null>(null);
  const [drawer, setDrawer] = useState(false);
  const [leaving, setLeaving] = useState<{ readonly leave: LeavePlayer } | null>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  const token = question?.question.token;

  // Whoever took a step goes on reading where it led.
  const place = token ?? (state?.kind === 'fallback' ? state.reason : (state?.kind ?? view.kind));
  useLayoutEffect(() => {
    const isLost = document.activeElement === document.body;
    (heading.current ?? (isLost ? titleRef.current : null))?.focus({ preventScroll: true });
  }, [place, titleRef]);
  useLayoutEffect(() => {
    // What had the focus may just have been locked for good.
    const focused = document.activeElement;
    const isLost = focused === document.body || focused?.matches(':disabled');
    if (blocked && isLost) heading.current?.focus({ preventScroll: true });
  }, [blocked]);

  useImperativeHandle(ref, () => ({
    requestLeave: (leave) => {
      if (dirty && !player.disconnected) setLeaving({ leave });
      else leave(steps.attempted);
    },
  }));
  const continueInEcampus = () => {
    const goOn = () => void steps.continueInEcampus();
    // The platform's window does not know of a pick that was not saved.
    if (dirty && !blocked) setLeaving({ leave: goOn });
    else goOn();
  };
  const navigate = (target: NavigationTarget) => {
    setDrawer(false);
    if (!locked) void steps.navigate(target);
  };

  const startTitle = view.kind === 'ready-to-start' ? view.testTitle : '';
  return (
    <QuestionPage
      eyebrow={t('examPlayer.eyebrow')}
      title={state?.testTitle || startTitle || exam.title}
      headingRef={titleRef}
      aside={
        <>
          {player.hasClock && (
            <TimeLeft
              label={t('examPlayer.timeLeft')}
              runs={active}
              tone={tone}
              remainingAt={(now) => player.leftAt(now) ?? 0}
            />
          )}
          <SaidOnce
            urgent
            sentence={tone === 'normal' ? null : t(`examPlayer.${tone === 'low' ? 'timeWarningLow' : 'timeWarningUp'}`)}
          />
        </>
      }
    >
      <PlayerContent
        exam={exam}
        player={player}
        headingRef={heading}
        onContinue={continueInEcampus}
        onNavigate={navigate}
        onFinish={() => setFinishing(token ?? null)}
        onOpenDrawer={() => setDrawer(true)}
        onSkipToQuestion={() => heading.current?.focus()}
        onBack={() => onClose(steps.attempted)}
      />
      <QuestionDrawer
        open={drawer && narrow && question !== undefined}
        title={t('examPlayer.questions')}
        closeLabel={t('examPlayer.drawerClose')}
        onClose={() => setDrawer(false)}
      >
        {question && <QuestionNavigator state={question} locked={locked} onNavigate={navigate} />}
      </QuestionDrawer>
      <FinishDialog
        open={finishing !== null && finishing === token && !blocked}
        state={question}
        dirty={dirty}
        locked={locked}
        onConfirm={() => {
          setFinishing(null);
          if (!locked) void steps.requestFinish();
        }}
        onCancel={() => setFinishing(null)}
      />
      <FinalConfirmation
        open={step === null && !blocked}
        state={state?.kind === 'finish-confirm' ? state : undefined}
        onConfirm={() => {
          if (!blocked) void steps.confirmFinish();
        }}
        onCancel={() => {
          if (!blocked) void steps.cancelFinish();
        }}
      />
      <LeaveDialog
        open={leaving !== null}
        onConfirm={() => {
          setLeaving(null);
          leaving?.leave(steps.attempted);
        }}
        onCancel={() => setLeaving(null)}
      />
    </QuestionPage>
  );
}
