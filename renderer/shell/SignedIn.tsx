import type { SessionState } from '../../bridge';
import { SnapshotsProvider } from '../workspace/SnapshotsProvider';
import { Workspace } from '../frame/Workspace';
import { ResumesContext, SessionGenerationContext } from '../kit/session/sessionContexts';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { ClassProvider } from '../workspace/ClassProvider';
import { DailyPreferencesProvider } from '../workspace/DailyPreferencesProvider';
import { DayProvider } from '../workspace/DayProvider';
import { LearningTimeProvider } from '../workspace/LearningTimeProvider';
import { NotificationsProvider } from '../workspace/NotificationsProvider';
import { ProfileProvider } from '../workspace/ProfileProvider';
import { SignInNoticeContext, type SignInNotice } from '../workspace/signInNotice';

interface SignedInProps {
  readonly session: SessionState;
  readonly resumes: number;
  readonly notice: SignInNotice;
  readonly inputs: SettingsInputs;
}

/**
 * The workspace with all that is known of it. Another workspace number starts everything afresh; an expiry and a new
 * sign-in to the same one keep every screen as it is.
 */
export function SignedIn({ session, resumes, notice, inputs }: SignedInProps) {
  return (
    <SessionGenerationContext value={session.generation}>
      <ResumesContext value={resumes}>
        <SignInNoticeContext value={session.status === 'expired' ? notice : null}>
          <SnapshotsProvider key={session.workspace} workspace={session.workspace}>
            <ProfileProvider>
              <NotificationsProvider>
                <DailyPreferencesProvider>
                  <ClassProvider>
                    <DayProvider>
                      <LearningTimeProvider>
                        <Workspace {...inputs} />
                      </LearningTimeProvider>
                    </DayProvider>
                  </ClassProvider>
                </DailyPreferencesProvider>
              </NotificationsProvider>
            </ProfileProvider>
          </SnapshotsProvider>
        </SignInNoticeContext>
      </ResumesContext>
    </SessionGenerationContext>
  );
}
