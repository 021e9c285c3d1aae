import type { MemberRoster } from '../../bridge/members';
import { logAs } from '../log';
import { classAnswers } from '../requests/class';
import { memberAnswers } from '../requests/members';
import { readProfiles, unitedProfiles } from '../services/class/displayNames';
import { CourseMailRoleHandles } from '../services/members/mailRoleHandles';
import { SignInAnswers } from '../services/members/signInAnswers';
import type { Ground } from './ground';

/** The class, and who is in each course. */
export function classFeature({ files, workspace, wrappers }: Ground) {
  const profiles = files.open('profile.json', { parse: readProfiles, unite: unitedProfiles, log: logAs('[Profile]') });
  const rosters = new SignInAnswers<MemberRoster>();
  const mailRoles = new CourseMailRoleHandles();
  let reading: Promise<unknown> = Promise.resolve();
  return {
    /** Waits for the class's page while it is read: on an account's first sign-in, only that tells which class it is. */
    settled: (): Promise<unknown> => reading.catch(() => undefined),
    profiles,
    rosters,
    /** Mails that go to roles pass through here. */
    mailRoles,
    answers: {
      ...classAnswers(wrappers, {
        workspace,
        profiles,
        onReading: (began) => {
          reading = began;
        },
      }),
      ...memberAnswers(wrappers, { rosters, mailRoles }),
    },
  };
}
