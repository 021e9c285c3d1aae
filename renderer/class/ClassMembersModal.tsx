/*
 * Lists all members of the class in a dialog, with their number in the title. It holds no state:
 * the parent decides whether it is open, and both closing and writing are reported back to it.
 */
import { useId } from 'react';
import type { ClassMember } from '../../bridge/class';
import { CountBadge } from '../kit/CountBadge';
import { DialogHead } from '../kit/DialogHead';
import { Modal } from '../kit/Modal';
import { RowList } from '../kit/RowList';
import { useTexts } from '../kit/texts/texts';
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
  // Closes the dialog before the message is begun, so that it does not stay open over the place
  // where one writes. The rows get this function only if the parent passed `onWriteTo`; otherwise
  // they get undefined, and not a button that would merely close the dialog.
  const write = (recipient: Person) => {
    onClose();
    onWriteTo?.(recipient);
  };
  return (
    <Modal open={open} labelledBy={heading} onClose={onClose}>
      <DialogHead
        id={heading}
        icon="users"
        title={
          <>
            {t('notices.membersTitle')} <CountBadge>{members.length}</CountBadge>
          </>
        }
        lead={t('notices.membersLead', { className })}
        onClose={onClose}
      />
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
