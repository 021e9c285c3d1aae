/*
 * Shows a course's members with a count, a search and, where possible, a way to mail roles. Until
 * a roster is there, it shows either the failure or placeholder rows. The panel holds the query
 * itself and filters on each render; rows and the role action report what was chosen through the
 * callbacks passed in.
 */
import { useState } from 'react';
import type { IpcFailure } from '../../bridge';
import type { CourseRosterAnswer } from '../../bridge/members';
import { FailedState } from '../kit/FailedState';
import { Icon } from '../kit/Icon';
import { RowList } from '../kit/RowList';
import { Said } from '../kit/Said';
import { SectionHeader } from '../kit/SectionHeader';
import { SkeletonRow } from '../kit/SkeletonRow';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';
import type { Person, RoleRecipient } from '../workspace/handovers';
import { MemberRow } from './MemberRow';
import styles from './Members.module.css';
import { MemberSearch } from './MemberSearch';
import { filterMembers } from './people';
import { RoleMailAction } from './RoleMailAction';

interface CourseMembersPanelProps {
  /** Missing until it was read once. */
  readonly roster: CourseRosterAnswer | null;
  /** Why there is none. */
  readonly failure: IpcFailure | null;
  readonly onRetry: () => void;
  /**
   * Without it the rows have no message buttons.
   */
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
  /** Missing where no mail can be written to roles. */
  readonly mailRoles?:
    | {
        /**
         * Used both to ask for the course's roles and to mark the recipients made from them.
         */
        readonly refId: string;
        /** The course's title. */
        readonly course: string;
        /**
         * Gets the chosen roles when the person goes on to write.
         */
        readonly onCompose: (roles: readonly RoleRecipient[]) => void;
      }
    | undefined;
}

/** Who is in a course, to be found and written to. */
export function CourseMembersPanel({ roster, failure, onRetry, onWriteTo, mailRoles }: CourseMembersPanelProps) {
  const t = useTexts();
  // Stands before the early return, since hooks must run in the same order on every render. The
  // query also survives a roster that is read again while the panel stays mounted.
  const [query, setQuery] = useState('');
  // The failure matters only without a roster; if both are there, the members stay on screen.
  if (!roster) {
    return failure ? (
      <FailedState failure={failure} what={t('members.loadFailed')} onRetry={onRetry} />
    ) : (
      <RosterSkeletons />
    );
  }
  // If not complete, the number of members is only a lower bound, and the title says so. The role
  // action needs both this roster's consent and the caller's mailRoles.
  const { members, complete, roleMail } = roster;
  // A blank query gives back all members, so an empty result with members present means that
  // nothing matched, which has a message of its own.
  const found = filterMembers(members, query);
  return (
    <section className={styles.panel} aria-label={t('members.title')}>
      <div className={styles.head}>
        <SectionHeader
          title={t('members.title')}
          count={complete ? members.length : t('members.atLeast', { count: members.length })}
        />
        {roleMail && mailRoles && <RoleMailAction {...mailRoles} />}
        {members.length > 0 && <MemberSearch value={query} onChange={setQuery} />}
      </div>
      {!complete && (
        <p className={styles.note}>
          <Icon name="info" />
          {t('members.incomplete')}
        </p>
      )}
      {members.length === 0 && <StateMessage icon="users" text={t('members.empty')} />}
      {members.length > 0 && found.length === 0 && <StateMessage icon="search" text={t('members.noMatch')} />}
      {found.length > 0 && (
        <div className={styles.members}>
          {found.map((member) => (
            <MemberRow key={member.key} member={member} onWriteTo={onWriteTo} />
          ))}
        </div>
      )}
      <Said aria-live="polite">{query.trim() !== '' && t('members.matches', { count: found.length })}</Said>
    </section>
  );
}

/**
 * The index is good enough as a key because these five rows never change places.
 */
function RosterSkeletons() {
  const t = useTexts();
  return (
    <RowList busy label={t('members.loading')}>
      {Array.from({ length: 5 }, (_, at) => (
        <SkeletonRow key={at} hidden />
      ))}
    </RowList>
  );
}
