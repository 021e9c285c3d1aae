import type { CoursesRequests } from '../../bridge/requests/courses';
import type { MemberRoster } from '../../bridge/members';
import type { CourseMailRoleHandles } from '../services/members/mailRoleHandles';
import type { SignInAnswers } from '../services/members/signInAnswers';
import { clientOf, type SessionLease } from '../session';
import { assertRefId } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly rosters: SignInAnswers<MemberRoster>;
  readonly mailRoles: CourseMailRoleHandles;
}

/** The platform's side of it loads with the first request. */
const loadMembers = () => import('../ecampus/members/members');

export function memberAnswers(
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { rosters, mailRoles }: Options,
): AnswersOf<Pick<CoursesRequests, 'getCourseMembers' | 'getCourseMailRoles'>> {
  const rosterOf = async (lease: SessionLease, refId: string, refresh = false): Promise<MemberRoster> => {
    const { getCourseMembers } = await loadMembers();
    return rosters.get(lease, refId, () => getCourseMembers(clientOf(lease), refId), { refresh });
  };
  return {
    getCourseMembers: handleSession(async (lease, _event, refId, refresh) => {
      assertRefId(refId);
      const roster = await rosterOf(lease, refId, refresh === true);
      const { offersMemberMail } = await loadMembers();
      return { ...roster, roleMail: offersMemberMail(clientOf(lease), refId) };
    }),
    getCourseMailRoles: handleSession(async (lease, _event, refId) => {
      assertRefId(refId);
      const { getCourseMailRoles, offersMemberMail } = await loadMembers();
      return mailRoles.get(lease, refId, async () => {
        // The list of members shows the way to the roles. One that is known already has shown none that still leads there.
        if (!offersMemberMail(clientOf(lease), refId)) await rosterOf(lease, refId, true);
        return getCourseMailRoles(clientOf(lease), refId);
      });
    }),
  };
}
