/*
 * Decides what fills the window: while signed out the sign-in behind the version gate, in any
 * other session state the workspace, with the dialogs and the update screen beside either.
 * Session, notice and prompt live in `parts`, outside React's state, and are read through
 * `useWatched`; policy, presence and updates come in over the bridge. Signing out and deleting
 * both run through `leave` and its gate, and `prompt` supplies the question about unsaved work.
 * What the settings show and set off is bundled in `inputs` and passed down with the workspace.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import type { VersionPolicyDecision } from '../../bridge';
import type { PresenceState } from '../../bridge/presence';
import { errorText } from '../kit/texts/errorText';
import { onDemand } from '../kit/onDemand';
import { appLanguage, currentLocale, useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import { DeleteDataDialog } from './DeleteDataDialog';
import { ChangelogModal } from './releases/ChangelogModal';
import { releases } from './releases/releases';
import { markVersionSeen } from './releases/startNotice';
import { WelcomeDialog } from './releases/WelcomeDialog';
import { useOutlookStore } from '../workspace/outlookStore';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { makeShellParts } from './shellParts';
import { SignIn } from './SignIn';
import { TitleBar } from './TitleBar';
import { UnsavedWorkDialog } from '../unsaved/UnsavedWorkDialog';
import { UnsavedWorkContext } from '../unsaved/useUnsavedWork';
import { UpdateScreen } from './updates/UpdateScreen';
import { useAppUpdates } from './updates/useAppUpdates';
import { VersionGate } from './updates/VersionGate';
import { useFollowed } from './useFollowed';
import { useLeaving } from './useLeaving';
import { useWatched } from '../kit/watched';

// No area's code loads before someone is signed in.
const SignedIn = onDemand(async () => (await import('./SignedIn')).SignedIn);

/**
 * Holds until the first real decision. As it is not `allowed`, a signed-out window starts blocked.
 */
const checking: VersionPolicyDecision = { status: 'checking' };

/** The window from its start to the workspace, and what lies above both. */
export function Shell() {
  const t = useTexts();
  const toast = useToast();
  const outlook = useOutlookStore();
  // Made in the state's initialiser, so the same parts stay for as long as the window is mounted;
  // new ones on a render would lose the session and the registered drafts.
  const [parts] = useState(() => makeShellParts(toast, outlook));
  const { registry, prompt, gate } = parts;
  const { session, resumes, signingIn, problem } = useWatched(parts.session.view);
  const info = useWatched(parts.info);
  const notice = useWatched(parts.notice);
  const situation = useWatched(prompt.situation);
  // Listens for pushed decisions and asks for the current one as well. A push that comes first is
  // not overwritten by the late answer to the question.
  const [decision] = useFollowed(
    checking,
    (take: (decision: VersionPolicyDecision) => void) => window.api.onVersionPolicyChanged(take),
    () => window.api.getVersionPolicy(),
  );
  const [presence, setPresence] = useFollowed(
    null,
    (take: (presence: PresenceState) => void) => window.api.onPresenceUpdate(take),
    () => window.api.getPresence(),
  );
  const updates = useAppUpdates();
  // The busy state belongs to the gate but is watched through the registry, so a change shows up
  // by itself only when the registry notifies.
  const leaveDisabled = useSyncExternalStore(registry.subscribe, gate.isBusy);
  const { leaving, leave } = useLeaving(gate);
  const [deleting, setDeleting] = useState(false);

  // What `start` returns goes to React as the cleanup of the effect.
  useEffect(() => parts.start(), [parts]);
  const language = appLanguage(currentLocale());
  useEffect(() => {
    void window.api.setLanguage(language);
  }, [language]);

  const signedOut = session.status === 'signed-out';
  // The version matters here only while signed out. An expired session is not blocked, so its
  // workspace and drafts stay on the screen.
  const blocked = signedOut && decision.status !== 'allowed';
  // These phases take up the window; during `downloading` a notice may still open.
  const updating = updates.state.phase === 'applying' || updates.state.phase === 'failed';
  const noticeWaits = blocked || updating;
  const backgroundChecks = info?.backgroundChecks ?? true;

  const closeNotice = () => {
    // What the version gate or an update closed comes back after it.
    if (noticeWaits) return;
    parts.notice.set(null);
    // The release notes are done at this point. The welcome marks the version now and passes the
    // focus on; without `info` nothing is marked, and without a sign-in on the screen the focus
    // stays where it is.
    if (notice !== 'welcome') return;
    if (info) markVersionSeen(info.version);
    document.getElementById('sign-in')?.focus();
  };

  const switchPresence = async (enabled: boolean) => {
    const answer = await window.api.setPresenceEnabled(enabled);
    // The shown state changes only with the answer, so after a refusal the switch still tells what
    // really holds.
    if (answer.ok) setPresence(answer.data);
    else toast.error(t('settings.presenceFailed'), { detail: errorText(answer) });
  };

  const inputs: SettingsInputs = {
    info,
    update: updates.state,
    checkingUpdates: updates.checking,
    leaving,
    leaveDisabled,
    presence,
    onCheckForUpdates: updates.check,
    onRestartForUpdate: updates.restart,
    onOpenChangelog: () => parts.notice.set('releaseNotes'),
    onSetPresenceEnabled: (enabled) => void switchPresence(enabled),
    onSignOut: () => void leave('sign-out'),
    // Only opens the question; the deletion starts with its confirmation.
    onDeleteLocalData: () => setDeleting(true),
  };

  return (
    <UnsavedWorkContext value={registry}>
      <TitleBar />
      {signedOut ? (
        <VersionGate decision={decision}>
          <SignIn
            backgroundChecks={backgroundChecks}
            focused={session.generation > 0}
            onSignedIn={() => void parts.session.read()}
          />
        </VersionGate>
      ) : (
        <SignedIn
          session={session}
          resumes={resumes}
          notice={{ pending: signingIn, problem, backgroundChecks, signIn: () => void parts.session.signInAgain() }}
          inputs={inputs}
        />
      )}
      <ChangelogModal open={notice === 'releaseNotes' && !noticeWaits} releases={releases} onClose={closeNotice} />
      <WelcomeDialog
        open={notice === 'welcome' && !noticeWaits}
        backgroundChecks={backgroundChecks}
        onClose={closeNotice}
      />
      <DeleteDataDialog
        open={deleting}
        onConfirm={() => {
          // Closed before leaving, because `leave` may bring up the question about unsaved work,
          // and the two dialogs should not stand over each other.
          setDeleting(false);
          void leave('delete');
        }}
        onCancel={() => setDeleting(false)}
      />
      <UnsavedWorkDialog situation={situation} onChoose={prompt.choose} />
      <UpdateScreen
        update={updates.state}
        runningVersion={info?.version ?? null}
        versionBlocked={signedOut && decision.status === 'update-required'}
        onDefer={updates.defer}
        onDismissFailure={updates.dismissFailure}
      />
    </UnsavedWorkContext>
  );
}
