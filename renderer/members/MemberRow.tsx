/*
 * Draws one member with picture, name and login, and a message button where writing is possible. A
 * member without a name gets a neutral badge and a text saying so, while the login is shown in
 * either case.
 */
import type { RosterMember } from '../../bridge/members';
import { ActionButton } from '../kit/ActionButton';
import { Avatar } from '../kit/Avatar';
import { Badge } from '../kit/Badge';
import { Icon } from '../kit/Icon';
import { ListRow } from '../kit/ListRow';
import { Said } from '../kit/Said';
import { useTexts } from '../kit/texts/texts';
import type { Person } from '../workspace/handovers';
import styles from './Members.module.css';
import { messageRecipient, shownName } from './people';

interface MemberRowProps {
  readonly member: RosterMember;
  /** Missing where nothing can be written. */
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
}

/** Someone in a course. */
export function MemberRow({ member, onWriteTo }: MemberRowProps) {
  const t = useTexts();
  const { displayName, username } = member;
  // Undefined if the member takes no mail; the button needs this and the callback.
  const recipient = messageRecipient(member);
  const label = t('members.messageTo', { name: shownName(member) });
  return (
    <ListRow
      kind="static"
      className={styles.member}
      leading={displayName === null ? <Badge tint="slate" icon="user" /> : <Avatar name={displayName} />}
      title={
        displayName ?? (
          <span className={styles.withheld}>
            {t('members.undisclosed')}
            <Said> {t('members.undisclosedHint')}</Said>
          </span>
        )
      }
      description={
        <>
          <Said>{t('members.loginLabel')} </Said>@{username}
        </>
      }
      truncates
    >
      {recipient && onWriteTo && (
        <ActionButton
          type="button"
          className="btn-sm ghost"
          aria-label={label}
          title={label}
          onClick={() => onWriteTo(recipient)}
        >
          <Icon name="mail" />
          {t('members.message')}
        </ActionButton>
      )}
    </ListRow>
  );
}
