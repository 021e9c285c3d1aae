import type { MemberRoster } from '../../bridge/members';
import { logAs } from '../log';
import { classAnswers } from '../requests/class';
import { memberAnswers } from '../requests/members';
import { readProfiles } from '../services/class/displayNames';
import { CourseMailRoleHandles } from '../services/members/mailRoleHandles';
import { SignInAnswers } from '../services/members/signInAnswers';
import type { Ground } from './ground';

/** The class, and who is in each course. */
export function classFeature({ files, workspace, wrappers }: Ground) {
  const profiles = files.open('profile.json', { parse: readProfiles, log: logAs('[Profile]') });
  const rosters = new SignInAnswers<MemberRoster>();
  const mailRoles = new CourseMailRoleHandles();
  return {
    profiles,
    rosters,
    /** Mails that go to roles pass through here. */
    mailRoles,
    answers: {
      ...classAnswers(wrappers, { workspace, profiles }),
      ...memberAnswers(wrappers, { rosters, mailRoles }),
    },
  };
}
