import type { QuestionNotice, QuestionState } from '../../../bridge/player';
import type { TextKey } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { Notice } from '../../kit/Notice';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import type { TimeTone } from '../questionPage/timeTone';
import type { PlayerStep } from './PlayerSteps';

const notices: Readonly<Record<QuestionNotice, TextKey>> = {
  'save-rejected': 'examPlayer.notice.saveRejected',
  'recovered-saved': 'examPlayer.notice.recoveredSaved',
  'recovered-not-saved': 'examPlayer.notice.recoveredNotSaved',
  'finish-cancelled': 'examPlayer.notice.finishCancelled',
  'finish-interrupted': 'examPlayer.notice.finishInterrupted',
};

export interface PlayerBannersProps {
  readonly question: QuestionState | undefined;
  readonly tone: TimeTone;
  readonly step: PlayerStep | null;
  readonly disconnected: boolean;
  readonly onContinue: () => void;
  readonly onReopen: () => void;
}

/** What stands in the way, or happened in the step before. */
export function PlayerBanners(props: PlayerBannersProps) {
  const { question, tone, step, disconnected, onContinue, onReopen } = props;
  const t = useTexts();
  const isUp = tone === 'up';
  const notice = isUp ? undefined : question?.notice;
  const isFine = notice === 'recovered-saved' || notice === 'finish-cancelled';
  return (
    <>
      {disconnected && (
        <Notice
          tone="warning"
          role="alert"
          icon="lock"
          action={
            <ActionButton type="button" className="btn-sm" disabled={step !== null} onClick={onReopen}>
              {step === 'open' && <Spinner />}
              {t('examPlayer.reopen')}
            </ActionButton>
          }
        >
          {t('examPlayer.disconnected')}
        </Notice>
      )}
      {isUp && !disconnected && (
        <Notice
          tone="error"
          icon="hourglass"
          action={
            <ActionButton type="button" className="btn-primary btn-sm" disabled={step !== null} onClick={onContinue}>
              {step === 'continue' && <Spinner />}
              {t('examPlayer.continueInEcampus')}
            </ActionButton>
          }
        >
          {t('examPlayer.timeUp')}
        </Notice>
      )}
      {notice && (
        <Notice tone={isFine ? 'info' : 'warning'} icon={notice === 'recovered-saved' ? 'check' : 'info'}>
          {t(notices[notice])}
        </Notice>
      )}
    </>
  );
}
