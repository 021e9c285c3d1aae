/*
 * Brings together the main process's update state and a check that the person starts by hand. The
 * state arrives only through useFollowed; restart, defer and dismissFailure just send a request,
 * and what they change comes back along that path. The manual check keeps its own flag and reports
 * its outcome in a toast, not in the state.
 */
import { useCallback, useRef, useState } from 'react';
import type { IpcResult } from '../../../bridge';
import { idleUpdate, type UpdateCheckResult, type UpdateState } from '../../../bridge/updates';
import type { Translate } from '../../../texts';
import { errorText } from '../../kit/texts/errorText';
import { useTexts } from '../../kit/texts/texts';
import type { ToastChanges } from '../../kit/toastStore';
import { useToast } from '../../kit/useToast';
import { useFollowed } from '../useFollowed';

export interface AppUpdates {
  readonly state: UpdateState;
  /** A look for updates that the person asked for is under way. */
  readonly checking: boolean;
  readonly check: () => void;
  readonly restart: () => void;
  readonly defer: () => void;
  readonly dismissFailure: () => void;
}

/** Follows the app's updates. */
export function useAppUpdates(): AppUpdates {
  const t = useTexts();
  const toast = useToast();
  const [state] = useFollowed(
    idleUpdate,
    (take: (state: UpdateState) => void) => window.api.onUpdateState(take),
    () => window.api.getUpdateState(),
  );
  const [checking, setChecking] = useState(false);
  // A ref changes at once, while the checking state changes only with the next render. Two calls
  // in quick succession would both still read false from the state and start two checks.
  const underWay = useRef(false);

  const check = useCallback(async () => {
    if (underWay.current) return;
    underWay.current = true;
    setChecking(true);
    // The toast's handle is kept, so the outcome replaces the progress text in the same toast.
    const shown = toast.progress(t('settings.checkingUpdates'));
    const answer = await window.api.checkForUpdates();
    underWay.current = false;
    setChecking(false);
    toast.update(shown, checkOutcome(answer, t));
  }, [t, toast]);

  // A new object with new functions on each render: an effect that depends on one of them would
  // run every time.
  return {
    state,
    checking,
    check: () => void check(),
    restart: () => void window.api.applyUpdate(),
    defer: () => void window.api.deferUpdate(),
    dismissFailure: () => void window.api.dismissUpdateFailure(),
  };
}

/**
 * A call that failed becomes an error with its cause, whereas a check that is disabled is only
 * information.
 */
function checkOutcome(answer: IpcResult<UpdateCheckResult>, t: Translate): ToastChanges {
  if (!answer.ok) return { tone: 'error', text: t('update.checkFailed'), detail: errorText(answer) };
  const found = answer.data;
  switch (found.status) {
    case 'available':
      return { tone: 'info', text: t('update.found', { version: found.version }), detail: t('update.foundDetail') };
    case 'up-to-date':
      return {
        tone: 'success',
        text: t('update.upToDate'),
        detail: t('update.upToDateDetail', { version: found.version }),
      };
    // The reason is part of the text's key, so each possible reason needs a text under
    // update.disabled.
    case 'disabled':
      return { tone: 'info', text: t('update.checkSkipped'), detail: t(`update.disabled.${found.reason}`) };
  }
}
