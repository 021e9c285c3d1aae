/*
 * Opens the role dialog, loads the roles and hands the chosen ones on as recipients. Each opening
 * clears the choice and loads afresh, and a counter tells the current request from earlier ones.
 */
import { useRef, useState } from 'react';
import type { IpcResult } from '../../bridge';
import type { CourseMailRoles } from '../../bridge/members';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import type { RoleRecipient } from '../workspace/handovers';
import { chosenRoles } from '../workspace/recipients';
import { CourseMailRolesDialog } from './CourseMailRolesDialog';

interface RoleMailActionProps {
  readonly refId: string;
  /** The course's title. */
  readonly course: string;
  readonly onCompose: (roles: readonly RoleRecipient[]) => void;
}

/**
 * Shared by all openings, which works because toggle copies the set before changing it.
 */
const nobody: ReadonlySet<string> = new Set();

/** Leads to a mail that goes to roles of the course. */
export function RoleMailAction({ refId, course, onCompose }: RoleMailActionProps) {
  const t = useTexts();
  const [open, setOpen] = useState(false);
  const [roles, setRoles] = useState<IpcResult<CourseMailRoles> | null>(null);
  const [chosen, setChosen] = useState(nobody);
  // A ref, so that a load sees the current count after its wait and counting draws nothing anew.
  const loads = useRef(0);

  const load = async () => {
    // Opening, closing and opening again counts 1, 2, 3: the first answer still carries 1 and is
    // dropped.
    const own = ++loads.current;
    setRoles(null);
    const answer = await window.api.getCourseMailRoles(refId);
    // Closed or asked for again meanwhile: it is the answer to nothing that is on screen.
    if (own === loads.current) setRoles(answer);
  };
  const start = () => {
    setChosen(nobody);
    setOpen(true);
    void load();
  };
  const close = () => {
    // Makes a load under way stale, so its answer changes nothing after closing.
    loads.current++;
    setOpen(false);
  };
  const toggle = (handle: string) =>
    setChosen((last) => {
      const next = new Set(last);
      // Deleting returns false if the handle was not in the set, and only then is it added.
      if (!next.delete(handle)) next.add(handle);
      return next;
    });
  const compose = () => {
    // Closing leaves this render's roles and choice untouched, so they can still be read below.
    close();
    if (roles?.ok) onCompose(chosenRoles(roles.data, chosen, { course, refId }));
  };

  return (
    <>
      <ActionButton
        type="button"
        className="btn-sm"
        title={t('members.mailRolesHint')}
        aria-haspopup="dialog"
        onClick={start}
      >
        <Icon name="mail" />
        {t('members.mailRoles')}
      </ActionButton>
      <CourseMailRolesDialog
        open={open}
        course={course}
        roles={roles}
        chosen={chosen}
        onToggle={toggle}
        onRetry={() => void load()}
        onCompose={compose}
        onClose={close}
      />
    </>
  );
}
