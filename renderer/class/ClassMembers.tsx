/*
 * Shows the members that match the query as a list of buttons, with the details of one of them
 * beside it or, in a narrow window, over it. The parent owns the query and the chosen id; whether
 * the details are open is known only here. From these the selected member is worked out on each
 * draw, so it always belongs to the list on screen. Focus moves into the details when they open
 * over the list and returns to the pressed button when they close.
 */
import { useEffect, useId, useRef, useState } from 'react';
import type { ClassMember } from '../../bridge/class';
import { ActionButton } from '../kit/ActionButton';
import { classWords } from '../kit/classWords';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { overPage } from '../kit/page/overPage';
import { fold, matchesAll, queryTerms } from '../kit/texts/searchWords';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';
import { useNarrow } from '../kit/page/useNarrow';
import type { Person } from '../workspace/handovers';
import { Avatar } from './Avatar';
import styles from './ClassMembers.module.css';

interface ClassMembersProps {
  readonly members: readonly ClassMember[];
  readonly className: string;
  readonly query: string;
  /** The id of the member who was chosen last. */
  readonly chosen: string | null;
  readonly onChoose: (id: string) => void;
  /**
   * When it is missing the details show no message button, just as they show none for the
   * trainee's own entry.
   */
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
}

/** Who is in the class, and what is known of one of them. */
export function ClassMembers({ members, className, query, chosen, onChoose, onWriteTo }: ClassMembersProps) {
  const t = useTexts();
  const narrow = useNarrow();
  const [detailsOpen, setDetailsOpen] = useState(false);
  const list = useRef<HTMLDivElement>(null);
  const terms = queryTerms(query);
  // Name and login are joined before they are folded, so one query may use words from both. For
  // Merve Çelik the text is made from "Merve Çelik mcelik".
  const found = members.filter(({ name, login }) => matchesAll(fold(`${name} ${login}`), terms));
  // If the query hides the chosen member, the first match is shown instead. `chosen` itself is
  // left alone, so the former choice returns once the query lets it through again.
  const selected = found.find(({ id }) => id === chosen) ?? found[0];
  // Widening the window ends the overlay but leaves `detailsOpen` as it is; narrowing it again
  // brings the overlay back.
  const over = narrow && detailsOpen;

  // The list takes no focus while something lies over it.
  const wasOver = useRef(over);
  // Acts only on the step from covered to uncovered, so the first draw takes no focus. It has to
  // run after the draw, because a list that is still inert cannot be focused.
  useEffect(() => {
    if (wasOver.current && !over) list.current?.querySelector<HTMLElement>('[aria-pressed="true"]')?.focus();
    wasOver.current = over;
  }, [over]);

  // This return has to stay below all hooks, whose number must not change between draws. An empty
  // class and a query without a match get different words.
  if (!selected) {
    return <StateMessage icon="users" text={t(members.length === 0 ? 'klasse.membersEmpty' : 'members.noMatch')} />;
  }
  const close = () => setDetailsOpen(false);
  return (
    <div className={styles.members}>
      <div ref={list} className={styles.people} inert={over}>
        {found.map((member) => (
          <button
            key={member.id}
            type="button"
            className={styles.person}
            aria-pressed={member === selected}
            onClick={() => {
              // The choice goes to the parent, the opening stays here. In a wide window the second
              // has no visible effect, since the details are drawn anyway.
              onChoose(member.id);
              setDetailsOpen(true);
            }}
          >
            <Avatar name={member.name} />
            <span>
              <strong>{member.name}</strong>
              <span>{member.isSelf ? t('notices.you') : className}</span>
            </span>
          </button>
        ))}
      </div>
      {over && <div className={styles.scrim} onClick={close} />}
      {(!narrow || over) && (
        <MemberDetails
          member={selected}
          className={className}
          onWriteTo={onWriteTo}
          {...(narrow && { onClose: close })}
        />
      )}
    </div>
  );
}

interface MemberDetailsProps extends Pick<ClassMembersProps, 'className' | 'onWriteTo'> {
  readonly member: ClassMember;
  /** In a narrow window the details lie over the list until they are closed. */
  readonly onClose?: () => void;
}

function MemberDetails({ member: { name, login, isSelf }, className, onWriteTo, onClose }: MemberDetailsProps) {
  const t = useTexts();
  const heading = useId();
  const closeRef = useRef<HTMLButtonElement>(null);
  // Runs once, when the details appear. Over the list the close button takes the focus; in a wide
  // window there is no such button, the ref is null and the focus stays where it was.
  useEffect(() => closeRef.current?.focus(), []);
  return (
    <aside
      className={classWords(styles.details, onClose && styles.over)}
      aria-label={t('klasse.memberDetails')}
      {...(onClose && overPage(onClose))}
    >
      <header>
        <Avatar name={name} />
        <div>
          <h2 id={heading}>{name}</h2>
          <p>{isSelf ? t('notices.you') : className}</p>
        </div>
        {onClose && (
          <IconButton
            ref={closeRef}
            icon="close"
            size="sm"
            label={t('common.close')}
            title={t('common.closeHint')}
            onClick={onClose}
          />
        )}
      </header>
      {!isSelf && onWriteTo && (
        <ActionButton type="button" className="btn-primary" onClick={() => onWriteTo({ name, login })}>
          <Icon name="mail" />
          {t('notices.message')}
        </ActionButton>
      )}
      <dl>
        <dt>{t('members.loginLabel')}</dt>
        <dd title={login}>{login}</dd>
        <dt>{t('today.class')}</dt>
        <dd title={className}>{className}</dd>
      </dl>
    </aside>
  );
}
