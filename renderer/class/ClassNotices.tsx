/*
 * Draws the announcements of the class page and, beside them, its representatives with a way to
 * the full member list. The same markup serves loading, empty and filled: `notices` is null while
 * loading, and the lists derived from it are then empty, so each empty message also checks that
 * `notices` is there. What changed is found by comparing the parts with the fingerprints that the
 * parent passes in. The only state kept here is whether the member dialog is open.
 */
import { useState } from 'react';
import type { ClassNotices as Notices } from '../../bridge/class';
import { ActionButton } from '../kit/ActionButton';
import { Chip } from '../kit/Chip';
import { classWords } from '../kit/classWords';
import { notificationTime } from '../kit/texts/notificationTime';
import { RowList } from '../kit/RowList';
import { Section } from '../kit/Section';
import { SkeletonRow } from '../kit/SkeletonRow';
import { useTexts } from '../kit/texts/texts';
import { RichText } from '../richText/RichText';
import type { Person } from '../workspace/handovers';
import { ClassMembersModal } from './ClassMembersModal';
import styles from './ClassNotices.module.css';
import { useChangedNoticeParts } from './noticeParts';
import { PersonRow } from './PersonRow';

/**
 * One shared list, so that the default has the same identity on every draw. A literal in its place
 * would be a new array each time and look like a change to whatever compares by reference.
 */
const nothing: readonly string[] = [];

interface ClassNoticesProps {
  /** Null while they load. */
  readonly notices: Notices | null;
  /** The trainee has not read the notices since they changed. */
  readonly changed?: boolean;
  /**
   * Null leaves out the line that says when the notices changed.
   */
  readonly changedAt?: number | null;
  /** The fingerprints of what is new in them. */
  readonly changedParts?: readonly string[];
  readonly now: Date;
  /**
   * Handed on to the representatives and to the member dialog alike.
   */
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
}

/** What the class's page says: the notices, and who speaks for the class. */
export function ClassNotices({
  notices,
  changed = false,
  changedAt = null,
  changedParts = nothing,
  now,
  onWriteTo,
}: ClassNoticesProps) {
  const t = useTexts();
  // The dialog is only drawn while members are known, next to the button that opens it.
  const [membersOpen, setMembersOpen] = useState(false);
  // Empty both while loading and when the page announces nothing; only `notices` tells the two
  // apart.
  const parts = notices?.announcements ?? nothing;
  // Once the change counts as read, the hook gets an empty list. Fingerprints that the parent
  // still passes then mark nothing. The condition sits in the argument because the hook itself has
  // to be called on every draw.
  const marked = useChangedNoticeParts(parts, changed ? changedParts : nothing);
  // A representative may have no `member`; the row is then drawn without a login.
  const representatives = notices?.representatives ?? [];
  const when = changedAt === null ? null : notificationTime(changedAt, now, t);
  // The words about a marked change are used only if at least one part was matched. If the notices
  // changed but no fingerprint fits a part on the page, the other text appears and nothing is
  // marked.
  const found = marked.size > 0 ? 'notices.changedMarked' : 'notices.changedFound';

  return (
    <div className={styles.notices} role="group" aria-label={t('notices.ariaLabel')}>
      <div className={styles.announcements}>
        <Section title={t('notices.announcements')} chip={changed && <Chip>{t('today.changed')}</Chip>}>
          {notices && when !== null && (
            <p className={styles.when}>{t(changed ? found : 'notices.lastChanged', { when })}</p>
          )}
          {!notices && <LoadingText />}
          {notices && parts.length === 0 && <p className={styles.when}>{t('notices.announcementsEmpty')}</p>}
          {parts.map((html, at) => (
            <div key={at} className={classWords(styles.part, marked.has(at) && styles.changed)}>
              <RichText html={html} />
              {marked.has(at) && <Chip>{t('today.changed')}</Chip>}
            </div>
          ))}
          {notices && <p className={styles.when}>{t('notices.source', { className: notices.group.title })}</p>}
        </Section>
      </div>
      <div className={styles.representatives}>
        <Section
          title={t('notices.representatives')}
          count={representatives.length > 0 ? representatives.length : undefined}
        >
          {!notices && (
            <RowList busy>
              <SkeletonRow lines={1} hidden />
              <SkeletonRow lines={1} hidden />
            </RowList>
          )}
          {notices && representatives.length === 0 && (
            <p className={styles.when}>{t('notices.representativesEmpty')}</p>
          )}
          {representatives.length > 0 && (
            <RowList>
              {representatives.map(({ name, member, isSelf }) => (
                <PersonRow key={name} name={name} login={member?.login} isSelf={isSelf} onWriteTo={onWriteTo} />
              ))}
            </RowList>
          )}
          {notices && notices.members.length > 0 && (
            <div>
              <ActionButton type="button" aria-haspopup="dialog" onClick={() => setMembersOpen(true)}>
                {t('notices.showMembers', { count: notices.members.length })}
              </ActionButton>
              <ClassMembersModal
                open={membersOpen}
                className={notices.group.title}
                members={notices.members}
                onWriteTo={onWriteTo}
                onClose={() => setMembersOpen(false)}
              />
            </div>
          )}
        </Section>
      </div>
    </div>
  );
}

/**
 * Stands in for the announcements alone; the representatives have skeleton rows of their own.
 */
const LoadingText = () => (
  <div aria-busy className={styles.loading}>
    <span className="skeleton is-line" />
    <span className="skeleton is-line" />
    <span className="skeleton is-line is-short" />
  </div>
);
