import type { Ref } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import type { NavigationTarget } from '../../../bridge/player';
import { ActionButton } from '../../kit/ActionButton';
import { FailedState } from '../../kit/FailedState';
import { Spinner } from '../../kit/Spinner';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { QuestionPagePanel } from '../questionPage/QuestionPage';
import { HandOverPanel } from './HandOverPanel';
import { PlayerLayout } from './PlayerLayout';
import styles from './PlayerLayout.module.css';
import { StatePanel } from '../questionPage/StatePanel';
import { StartPanel } from './StartPanel';
import type { Player } from './usePlayer';

interface PlayerContentProps {
  readonly exam: ExamRecord;
  readonly player: Player;
  /** The heading of what is shown. */
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onContinue: () => void;
  readonly onNavigate: (target: NavigationTarget) => void;
  readonly onFinish: () => void;
  readonly onOpenDrawer: () => void;
  readonly onSkipToQuestion: () => void;
  readonly onBack: () => void;
}

/** Whatever the exam has come to. */
export function PlayerContent({ exam, player, headingRef, onBack, ...on }: PlayerContentProps) {
  const t = useTexts();
  const { steps, view, step, open } = player;
  switch (view.kind) {
    case 'loading':
      return (
        <QuestionPagePanel>
          <p className={styles.waiting} role="status" aria-busy>
            <Spinner />
            {t('examPlayer.opening')}
          </p>
        </QuestionPagePanel>
      );
    case 'failed':
      return <FailedState failure={view.failure} what={t('examPlayer.openFailed')} onRetry={open} />;
    case 'unavailable':
      return (
        <StateMessage
          icon="info"
          text={t('examPlayer.unavailable')}
          detail={view.message}
          action={{ label: t('examPlayer.back'), onClick: onBack }}
          autoFocusAction
        />
      );
    case 'unsupported':
      return (
        <StatePanel
          role="alert"
          tint="amber"
          icon="alert"
          title={t('examPlayer.fallback.unsupportedPage.title')}
          headingRef={headingRef}
          actions={
            <>
              <ActionButton
                type="button"
                className="btn-primary"
                disabled={step !== null}
                onClick={() => void steps.openInEcampus()}
              >
                {step === 'continue' && <Spinner />}
                {t('exams.openExam')}
              </ActionButton>
              <ActionButton type="button" onClick={onBack}>
                {t('examPlayer.back')}
              </ActionButton>
            </>
          }
        >
          <p>{t('examPlayer.unsupportedTest')}</p>
        </StatePanel>
      );
    case 'elsewhere':
      return (
        <HandOverPanel
          reason="continued-in-ecampus"
          step={step}
          disconnected={false}
          headingRef={headingRef}
          onContinue={on.onContinue}
          onReopen={open}
          onBack={onBack}
        />
      );
    case 'ready-to-start':
      return (
        <StartPanel exam={exam} busy={step !== null} headingRef={headingRef} onStart={player.start} onCancel={onBack} />
      );
    case 'player':
      break;
  }
  switch (view.state.kind) {
    case 'finished':
      return (
        <StatePanel
          role="status"
          tint="green"
          icon="checkCircle"
          title={t('examPlayer.finished.title')}
          headingRef={headingRef}
          actions={
            <ActionButton type="button" className="btn-primary" onClick={onBack}>
              {t('examPlayer.finished.toResults')}
            </ActionButton>
          }
        >
          <p>{t('examPlayer.finished.text')}</p>
        </StatePanel>
      );
    case 'fallback':
      return (
        <HandOverPanel
          reason={view.state.reason}
          step={step}
          disconnected={player.disconnected}
          headingRef={headingRef}
          onContinue={on.onContinue}
          onReopen={open}
          onBack={onBack}
        />
      );
    default:
      return (
        <PlayerLayout
          {...player}
          {...on}
          state={view.state}
          headingRef={headingRef}
          onSelect={(key) => steps.choose(key)}
          onReopen={open}
        />
      );
  }
}
