/*
 * Loads the class's plans, lets the person tick some of them and hands their ids on after the
 * dialog has closed. The outer component deals with closing and with the order of the callbacks,
 * the middle one loads the list and holds the selection, and the inner one searches and ticks. Ids
 * travel up from the list to the footer's button, wait in a ref while the dialog closes, and only
 * then reach onChoose.
 */
import { Checkbox } from '@fluentui/react-components';
import { useId, useRef, useState } from 'react';
import type { ClassPlan } from '../../bridge/classPlans';
import { ActionButton } from '../kit/ActionButton';
import { DialogHead } from '../kit/DialogHead';
import { FailedState } from '../kit/FailedState';
import { Modal } from '../kit/Modal';
import { Notice } from '../kit/Notice';
import { SearchInput } from '../kit/SearchInput';
import { useIpcResource } from '../kit/session/useIpcResource';
import { Spinner } from '../kit/Spinner';
import { StateMessage } from '../kit/StateMessage';
import { fold } from '../kit/texts/searchWords';
import { useTexts } from '../kit/texts/texts';
import styles from './ClassPlanDialog.module.css';

interface ClassPlanDialogProps {
  readonly open: boolean;
  readonly onClose: () => void;
  /** The chosen plans' ids, once the dialog has closed. */
  readonly onChoose: (ids: readonly string[]) => void;
}

/** Asks which of the class's learning plans are to be added to simpleclub. */
export function ClassPlanDialog({ open, onClose, onChoose }: ClassPlanDialogProps) {
  const heading = useId();
  // Holds the ids between the press on the add button and the end of closing. Nothing is drawn
  // from it, so a ref does, and the close handler reads the current value without a render in
  // between.
  const choice = useRef<readonly string[]>([]);
  // Serves every way of closing. The ref is emptied before the callbacks run, so ids from one
  // choice cannot be delivered again by a later cancel. An empty choice means that the person left
  // without adding, and onChoose is not called.
  const closed = () => {
    const ids = choice.current;
    choice.current = [];
    onClose();
    if (ids.length > 0) onChoose(ids);
  };
  // With two ids, this stores both and asks for closing; the modal's close handler then passes
  // them to onChoose. The handler calls onClose as well, so the parent's onClose must bear being
  // called twice for one choice.
  const add = (ids: readonly string[]) => {
    choice.current = ids;
    onClose();
  };
  return (
    <Modal open={open} labelledBy={heading} onClose={closed}>
      <PlanChoice heading={heading} onClose={onClose} onAdd={add} />
    </Modal>
  );
}

interface PlanChoiceProps {
  readonly heading: string;
  readonly onClose: () => void;
  readonly onAdd: (ids: readonly string[]) => void;
}

/**
 * The list can be missing in two ways, through a failed call or through a successful answer with
 * the state 'unavailable', and both offer the same retry. A 'stale' list can still be chosen from,
 * with a notice above it.
 */
function PlanChoice({ heading, onClose, onAdd }: PlanChoiceProps) {
  const t = useTexts();
  const { result, reload } = useIpcResource(() => window.api.listClassPlans());
  // Kept here and not beside the checkboxes, because the footer's button needs the number and the
  // ids too.
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  const list = result?.ok ? result.data : undefined;
  // Also empty while loading and after a failure. An empty array alone therefore does not mean
  // that the class has no plans; the message for that case asks for a list as well.
  const plans = list?.plans ?? [];
  const retry = () => {
    // The reloaded list may lack plans that were ticked before, and their ids would otherwise stay
    // in the selection unseen.
    setChosen(new Set());
    reload();
  };

  return (
    <>
      <DialogHead
        id={heading}
        icon="graduationCap"
        title={
          <span className={styles.title}>
            <small>{t('embedded.simpleclub.name')}</small> {t('classPlans.chooseTitle')}
          </span>
        }
        lead={t('classPlans.chooseHint')}
        onClose={onClose}
      />
      <div className={styles.body}>
        {!result && (
          <p className={styles.loading} role="status">
            <Spinner />
            {t('classPlans.starting')}
          </p>
        )}
        {result?.ok === false && (
          <FailedState failure={result} what={t('classPlans.said.listUnread')} onRetry={retry} />
        )}
        {list?.state === 'unavailable' ? (
          <StateMessage
            icon="alert"
            tone="error"
            text={t('classPlans.said.listUnread')}
            action={{ label: t('common.retry'), onClick: retry }}
          />
        ) : (
          list && plans.length === 0 && <StateMessage icon="graduationCap" text={t('classPlans.said.none')} />
        )}
        {plans.length > 0 && (
          <>
            {list?.state === 'stale' && (
              <Notice tone="info" icon="history">
                {t('classPlans.staleList')}
              </Notice>
            )}
            <Plans plans={plans} chosen={chosen} onChoose={setChosen} />
          </>
        )}
      </div>
      <footer>
        <ActionButton type="button" onClick={onClose}>
          {t('common.cancel')}
        </ActionButton>
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={chosen.size === 0}
          onClick={() => onAdd([...chosen])}
        >
          {t('classPlans.addSelected', { count: chosen.size })}
        </ActionButton>
      </footer>
    </>
  );
}

interface PlansProps {
  readonly plans: readonly ClassPlan[];
  /**
   * Owned by the parent. Each change goes up as a whole new set, never as a single id.
   */
  readonly chosen: ReadonlySet<string>;
  readonly onChoose: (ids: ReadonlySet<string>) => void;
}

function Plans({ plans, chosen, onChoose }: PlansProps) {
  const t = useTexts();
  const [query, setQuery] = useState('');
  // Title and query are folded alike before they are compared. The search narrows only what is
  // drawn: a ticked plan that it hides stays ticked, counts in the selection and is added with the
  // others.
  const shown = plans.filter(({ title }) => fold(title).includes(fold(query.trim())));
  // With a and b ticked, toggling b gives a alone, and toggling c gives a, b and c. The result
  // must be a new set, since React skips the render when it gets the same object back.
  const toggle = (id: string) => {
    const others = [...chosen].filter((one) => one !== id);
    onChoose(new Set(chosen.has(id) ? others : [...others, id]));
  };
  return (
    <>
      <SearchInput
        label={t('classPlans.search')}
        placeholder={t('classPlans.search')}
        clearLabel={t('members.clearSearch')}
        value={query}
        onChange={setQuery}
      />
      <div className={styles.selection}>
        <span role="status">{t('classPlans.selectionCount', { count: chosen.size, total: plans.length })}</span>
        {/* Both keep the keyboard's focus when there is nothing left to do for them. */}
        <ActionButton
          type="button"
          className="ghost btn-sm"
          aria-disabled={chosen.size === plans.length}
          // Also those that the search hides.
          onClick={() => onChoose(new Set(plans.map(({ id }) => id)))}
        >
          {t('classPlans.selectAll')}
        </ActionButton>
        <ActionButton
          type="button"
          className="ghost btn-sm"
          aria-disabled={chosen.size === 0}
          onClick={() => onChoose(new Set())}
        >
          {t('classPlans.clearSelection')}
        </ActionButton>
      </div>
      {shown.length === 0 ? (
        <p className={styles.note}>{t('classPlans.noMatches')}</p>
      ) : (
        <div className={styles.plans} role="group" aria-label={t('classPlans.available')}>
          {shown.map(({ id, title }) => (
            <Checkbox key={id} label={title} checked={chosen.has(id)} onChange={() => toggle(id)} />
          ))}
        </div>
      )}
      <p className={styles.note}>{t('classPlans.existingHint')}</p>
    </>
  );
}
