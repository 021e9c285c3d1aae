/*
 * Draws the question about unsaved work from a situation and reports the answer through onChoose;
 * it decides nothing itself. A situation opens the modal and null closes it. Question words the
 * state of things, and Answers takes its buttons from dialogButtons, guards two of them against
 * stray clicks and moves the focus when the choices change.
 */
import { useEffect, useId, useRef, type MouseEvent } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Badge } from '../kit/Badge';
import { classWords } from '../kit/classWords';
import '../kit/ConfirmDialog.css';
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';
import { Modal } from '../kit/Modal';
import { Notice } from '../kit/Notice';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import { dialogButtons } from './dialogButtons';
import { itemDetail, itemTitle } from './itemTexts';
import styles from './UnsavedWorkDialog.module.css';
import type { UnsavedWorkChoice, UnsavedWorkKind, UnsavedWorkSituation } from './unsavedWork';

/**
 * The Record type demands an entry for each kind, so a new kind does not compile until it has an
 * icon here.
 */
const icons: Readonly<Record<UnsavedWorkKind, IconName>> = {
  berichtsheft: 'notebook',
  exam: 'exam',
  practice: 'listChecks',
  feedback: 'star',
  mail: 'mail',
  mailSettings: 'sliders',
  chatgpt: 'chat',
};

interface UnsavedWorkDialogProps {
  readonly situation: UnsavedWorkSituation | null;
  readonly onChoose: (choice: UnsavedWorkChoice) => void;
}

/** Asks what becomes of unsaved work before it is lost. Closing it means going back. */
export function UnsavedWorkDialog({ situation, onChoose }: UnsavedWorkDialogProps) {
  const heading = useId();
  return (
    <Modal
      open={situation !== null}
      labelledBy={heading}
      className={classWords('confirm-dialog', styles.dialog)}
      onClose={() => onChoose('cancel')}
    >
      {situation && <Question situation={situation} heading={heading} onChoose={onChoose} />}
    </Modal>
  );
}

interface QuestionProps {
  readonly situation: UnsavedWorkSituation;
  readonly heading: string;
  readonly onChoose: (choice: UnsavedWorkChoice) => void;
}

function Question({ situation, heading, onChoose }: QuestionProps) {
  const { action, items, waiting, saving, expired, saveFailed } = situation;
  const t = useTexts();
  // Saving is tested before waiting and so wins the title if both are set.
  const title = saving ? 'unsaved.titleSaving' : waiting ? 'unsaved.titleWaiting' : 'unsaved.title';
  return (
    <>
      <div className="dialog-body">
        <Badge tint={expired ? 'amber' : 'indigo'} icon={waiting || saving ? 'save' : 'alert'} />
        <div>
          <h2 id={heading}>{t(title)}</h2>
          <p>{t(waiting ? 'unsaved.waiting' : `unsaved.intro.${action}`)}</p>
          <ul className={styles.items}>
            {items.map((item, index) => (
              <li key={`${item.kind}${index}`}>
                <Icon name={icons[item.kind]} size={18} />
                <span>
                  <strong>{itemTitle(item, t)}</strong>
                  {itemDetail(item, t)}
                </span>
              </li>
            ))}
          </ul>
          {saveFailed && (
            <Notice tone="error" icon="alert" className={styles.notice}>
              {t('unsaved.saveFailed')}
            </Notice>
          )}
          {expired && !waiting && <p>{t('unsaved.expired')}</p>}
        </div>
      </div>
      <Answers situation={situation} onChoose={onChoose} />
    </>
  );
}

/** A click so soon after the buttons came or changed was meant for something else. */
const guardMs = 400;

/**
 * These buttons stay mounted while one situation follows another, so a button can change its
 * meaning under the pointer. The focus and the click guard below deal with that.
 */
function Answers({ situation, onChoose }: Omit<QuestionProps, 'heading'>) {
  const t = useTexts();
  const { back, discard, proceed } = dialogButtons(situation);
  const backButton = useRef<HTMLButtonElement>(null);
  // Holds performance.now(), which counts from the same origin as an event's timeStamp, so the two
  // can be subtracted. As a ref it changes without another drawing.
  const changedAt = useRef(0);
  // Joined to a string so that the effect compares by value and runs only when the choices really
  // differ. Saving with a discard button and no proceed button gives "false,true,true,".
  const offered = [situation.waiting, situation.saving, discard !== undefined, proceed?.choice].join();

  useEffect(() => {
    changedAt.current = performance.now();
    // The focus would be lost with a button that went or was disabled.
    backButton.current?.focus();
  }, [offered]);

  // Drops a click 300 ms after the change and lets one at 400 ms through. It guards discard and
  // proceed; the back button calls onChoose directly and answers at once.
  const choose = (choice: UnsavedWorkChoice, { timeStamp }: MouseEvent) => {
    if (timeStamp - changedAt.current >= guardMs) onChoose(choice);
  };
  return (
    <footer>
      {discard && (
        <ActionButton
          type="button"
          className="btn-danger"
          disabled={discard.disabled}
          onClick={(event) => choose(discard.choice, event)}
        >
          {t(discard.text)}
        </ActionButton>
      )}
      <ActionButton type="button" ref={backButton} onClick={() => onChoose(back.choice)}>
        {t(back.text)}
      </ActionButton>
      {proceed && (
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={proceed.disabled}
          onClick={(event) => choose(proceed.choice, event)}
        >
          {proceed.busy && <Spinner />}
          {t(proceed.text)}
        </ActionButton>
      )}
    </footer>
  );
}
