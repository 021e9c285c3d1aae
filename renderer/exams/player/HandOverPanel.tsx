import type { Ref } from 'react';
import type { FallbackReason } from '../../../bridge/player';
import type { IconName } from '../../kit/icons';
import { ActionButton } from '../../kit/ActionButton';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { StatePanel } from '../questionPage/StatePanel';
import type { PlayerStep } from './PlayerSteps';

const keys = {
  'unsupported-page': 'unsupportedPage',
  'unsupported-finish': 'unsupportedFinish',
  uncertain: 'uncertain',
  'time-expired': 'timeExpired',
  'attempt-ended': 'attemptEnded',
  'continued-in-ecampus': 'continued',
} as const satisfies Readonly<Record<FallbackReason, string>>;

const icons: Partial<Readonly<Record<FallbackReason, IconName>>> = {
  'time-expired': 'hourglass',
  'continued-in-ecampus': 'externalLink',
};

interface HandOverPanelProps {
  readonly reason: FallbackReason;
  readonly step: PlayerStep | null;
  readonly disconnected: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onContinue: () => void;
  readonly onReopen: () => void;
  readonly onBack: () => void;
}

/** The exam goes on in a window of the platform, or not at all. */
export function HandOverPanel({ reason, step, disconnected, headingRef, ...on }: HandOverPanelProps) {
  const t = useTexts();
  const isThere = reason === 'continued-in-ecampus';
  const key = keys[reason];
  return (
    <StatePanel
      role="alert"
      tint={isThere ? 'indigo' : 'amber'}
      icon={icons[reason] ?? 'alert'}
      title={t(`examPlayer.fallback.${key}.title`)}
      headingRef={headingRef}
      actions={
        <>
          <ActionButton
            type="button"
            className={isThere ? '' : 'btn-primary'}
            disabled={step !== null || disconnected}
            onClick={isThere ? on.onReopen : on.onContinue}
          >
            {step === (isThere ? 'open' : 'continue') && <Spinner />}
            {t(isThere ? 'examPlayer.reopen' : 'examPlayer.continueInEcampus')}
          </ActionButton>
          <ActionButton type="button" onClick={on.onBack}>
            {t('examPlayer.back')}
          </ActionButton>
        </>
      }
    >
      <p>{t(`examPlayer.fallback.${key}.text`)}</p>
    </StatePanel>
  );
}
