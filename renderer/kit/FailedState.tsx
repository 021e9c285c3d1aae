import { useEffect, useEffectEvent } from 'react';
import type { IpcFailure } from '../../bridge';
import { errorText } from './texts/errorText';
import { awaitsSignIn } from './session/sessionRules';
import { StateMessage } from './StateMessage';
import { useTexts } from './texts/texts';

interface FailedStateProps {
  readonly failure: IpcFailure;
  /** What could not be loaded, as a sentence. */
  readonly what: string;
  readonly onRetry: () => void;
}

/** Stands in the place of what could not be loaded. */
export function FailedState({ failure, what, onRetry }: FailedStateProps) {
  const t = useTexts();
  const retry = useEffectEvent(onRetry);
  // The sign-in changed while the request ran: the new one can simply ask again.
  useEffect(() => {
    if (failure.code === 'session-changed') retry();
  }, [failure]);

  if (failure.code === 'session-changed') return <StateMessage icon="refresh" text={errorText(failure)} />;
  if (awaitsSignIn(failure)) return <StateMessage icon="lock" text={errorText(failure)} />;
  return (
    <StateMessage
      icon="alert"
      tone="error"
      text={what}
      detail={errorText(failure)}
      action={{ label: t('common.retry'), onClick: onRetry }}
    />
  );
}
