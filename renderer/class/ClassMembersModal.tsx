import { useId } from 'react';
import type { ClassMember } from '../../bridge/class';
import { Badge } from '../kit/Badge';
import { CountBadge } from '../kit/CountBadge';
import { IconButton } from '../kit/IconButton';
import { Modal } from '../kit/Modal';
import { RowList } from '../kit/RowList';
import { useTexts } from '../kit/texts';
import type { Person } from '../workspace/handovers';
import styles from './ClassMembersModal.module.css';
import { PersonRow } from './PersonRow';

interface ClassMembersModalProps {
  readonly open: boolean;
  readonly className: string;
  readonly members: readonly ClassMember[];
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
  readonly onClose: () => void;
}

/** Everyone in the class, over the notices. */
export function ClassMembersModal({ open, className, members, onWriteTo, onClose }: ClassMembersModalProps) {
  const t = useTexts();
  const heading = useId();
  const write = (recipient: Person) => {
    onClose();
    onWriteTo?.(recipient);
  };
  return (
    <Modal open={open} labelledBy={heading} onClose={onClose}>
      <header className={styles.head}>
        <Badge tint="blue" icon="users" />
        <div>
          <h2 id={heading}>
            {t('notices.membersTitle')} <CountBadge>{members.length}</CountBadge>
          </h2>
          <p>{t('notices.membersLead', { className })}</p>
        </div>
        <IconButton icon="close" label={t('common.close')} title={t('common.closeHint')} onClick={onClose} />
      </header>
      <div className={styles.members} tabIndex={0} role="group" aria-labelledby={heading}>
        <RowList>
          {members.map(({ id, name, login, isSelf }) => (
            <PersonRow key={id} name={name} login={login} isSelf={isSelf} onWriteTo={onWriteTo && write} />
          ))}
        </RowList>
      </div>
    </Modal>
  );
}
