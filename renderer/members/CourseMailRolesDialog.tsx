/*
 * Shows the dialog in which the roles for a course mail are ticked. It keeps no state: ticks go up
 * through the callbacks and come back as the set of chosen handles. The answer with the roles
 * decides the body, which is placeholder rows while it is null, a failure with a retry, or the
 * checkboxes.
 */
import { Checkbox } from '@fluentui/react-components';
import { useId } from 'react';
import type { IpcResult } from '../../bridge';
import type { CourseMailRoles } from '../../bridge/members';
import { ActionButton } from '../kit/ActionButton';
import { DialogHead } from '../kit/DialogHead';
import { FailedState } from '../kit/FailedState';
import { Icon } from '../kit/Icon';
import { Modal } from '../kit/Modal';
import { RowList } from '../kit/RowList';
import { SkeletonRow } from '../kit/SkeletonRow';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts/texts';
import styles from './CourseMailRolesDialog.module.css';

interface CourseMailRolesDialogProps {
  readonly open: boolean;
  /** The course's title. */
  readonly course: string;
  /** Null while they load. */
  readonly roles: IpcResult<CourseMailRoles> | null;
  /** The handles of those that are chosen. */
  readonly chosen: ReadonlySet<string>;
  /**
   * Called for ticking and unticking alike; whoever holds the set has to flip the handle in it.
   */
  readonly onToggle: (handle: string) => void;
  /**
   * Offered only after a failed load.
   */
  readonly onRetry: () => void;
  /**
   * Takes no roles, since the caller holds the chosen handles itself. The button stays disabled
   * while none is chosen, and its title then says what to do first.
   */
  readonly onCompose: () => void;
  /**
   * Reached from the head, from the cancel button and from the modal itself, so it has to work at
   * any time, even while the roles load.
   */
  readonly onClose: () => void;
}

/** Asks which roles of a course a mail goes to. */
export function CourseMailRolesDialog({
  open,
  course,
  roles,
  chosen,
  onToggle,
  onRetry,
  onCompose,
  onClose,
}: CourseMailRolesDialogProps) {
  const t = useTexts();
  // Ties the modal's label to the head's title, which gives the dialog its accessible name; a
  // generated id cannot clash with another dialog on the page.
  const heading = useId();
  return (
    <Modal open={open} labelledBy={heading} onClose={onClose}>
      <DialogHead
        id={heading}
        icon="mail"
        title={t('roleMail.title')}
        lead={t('roleMail.lead', { course })}
        onClose={onClose}
      />
      <div className={styles.body}>
        {!roles && (
          <RowList busy label={t('roleMail.loading')}>
            <SkeletonRow hidden />
            <SkeletonRow hidden />
          </RowList>
        )}
        {roles?.ok === false && <FailedState failure={roles} what={t('roleMail.loadFailed')} onRetry={onRetry} />}
        {roles?.ok && <Roles {...roles.data} chosen={chosen} onToggle={onToggle} />}
      </div>
      <footer>
        <ActionButton type="button" onClick={onClose}>
          {t('common.cancel')}
        </ActionButton>
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={chosen.size === 0}
          title={chosen.size === 0 ? t('roleMail.chooseFirst') : undefined}
          onClick={onCompose}
        >
          <Icon name="compose" />
          {t('roleMail.compose')}
        </ActionButton>
      </footer>
    </Modal>
  );
}

/**
 * The note on withheld roles depends on their count alone, so it can also stand under the empty
 * message. The note on what the roles mean needs at least one role.
 */
function Roles({
  roles,
  withheld,
  chosen,
  onToggle,
}: CourseMailRoles & Pick<CourseMailRolesDialogProps, 'chosen' | 'onToggle'>) {
  const t = useTexts();
  return (
    <>
      {roles.length === 0 ? (
        <StateMessage icon="users" text={t('roleMail.empty')} />
      ) : (
        <div className={styles.roles} role="group" aria-label={t('roleMail.rolesLabel')}>
          {roles.map(({ handle, label }) => (
            <Checkbox key={handle} label={label} checked={chosen.has(handle)} onChange={() => onToggle(handle)} />
          ))}
        </div>
      )}
      {withheld > 0 && (
        <p className={styles.note}>
          <Icon name="info" />
          {t('roleMail.withheld', { count: withheld })}
        </p>
      )}
      {roles.length > 0 && <p className={styles.note}>{t('roleMail.semantics')}</p>}
    </>
  );
}
