/*
 * Draws the setup as one modal dialog around the step that stands in the record: the way so far at
 * the side, the step's contents in the middle, the buttons beneath. State comes in as a prop and
 * presses go back as calls to setup, so no step is changed here directly. What is kept here is the
 * text of the name field: the preferences step writes it, and the footer hands its keep function
 * to setup.finish. Reading locks the button that leads on; saving also locks going back and
 * putting off, and Escape with them.
 */
import { useId, useState, type ReactNode } from 'react';
import { firstRunSteps } from '../../bridge/plan';
import type { Translate } from '../../texts';
import { ActionButton } from '../kit/ActionButton';
import { DesignBrand } from '../kit/DesignBrand';
import { Icon } from '../kit/Icon';
import { useAppearance } from '../kit/look/useAppearance';
import { Modal } from '../kit/Modal';
import { Notice } from '../kit/Notice';
import { SaidOnce } from '../kit/SaidOnce';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import { SessionNotice } from '../workspace/SessionNotice';
import type { DisplayNameProblem } from '../workspace/displayNameProblem';
import { useProfile } from '../workspace/useProfile';
import type { FirstRunExperienceProps } from './FirstRunExperience';
import type { Setup } from './Setup';
import { SetupAction } from './SetupAction';
import styles from './SetupDialog.module.css';
import { canConfirm, hasFound, savedPlan, stepNumber, type SetupState, type SetupStep } from './setupState';
import { PlanInPlace } from './PlanInPlace';
import { ConnectionsStep } from './steps/ConnectionsStep';
import { CourseStep } from './steps/CourseStep';
import { DoneStep } from './steps/DoneStep';
import { PreferencesStep } from './steps/PreferencesStep';
import { ReviewStep, ReviewTicks } from './steps/ReviewStep';
import { SelectionStep } from './steps/SelectionStep';
import { WelcomeStep } from './steps/WelcomeStep';

interface SetupDialogProps extends FirstRunExperienceProps {
  readonly setup: Setup;
  readonly state: SetupState;
}

/** The setup's seven steps. */
export function SetupDialog({ setup, state, ...ways }: SetupDialogProps) {
  const t = useTexts();
  const heading = useId();
  const { busy, message, record, review, shown } = state;
  const { step } = record;
  // Held here and not in the preferences step, because the footer needs keep as well. It also lets
  // a written name survive going back and forth, since the contents are mounted anew with each
  // step.
  const name = useName();
  const progress = t('firstRun.progress', { current: stepNumber(step), total: firstRunSteps.length });

  // Functions, not elements, so that only the current step is built. The Record type makes the
  // compiler ask for an entry as soon as a step is added.
  const contents: Readonly<Record<SetupStep, () => ReactNode>> = {
    welcome: () => <WelcomeStep setup={setup} state={state} />,
    course: () => <CourseStep setup={setup} state={state} />,
    selection: () => <SelectionStep setup={setup} state={state} />,
    // Without a preview this step can still stand for a plan that is already saved; if there is
    // none either, the contents stay empty.
    review: () =>
      review ? <ReviewStep setup={setup} review={review} busy={busy !== null} /> : savedPlan(state) && <PlanInPlace />,
    // The remaining props, onGoTo and onOpenOutlook, are needed by this step alone, as it leads
    // out of the setup into the app.
    connections: () => <ConnectionsStep setup={setup} state={state} {...ways} />,
    preferences: () => <PreferencesStep setup={setup} state={state} name={name} />,
    done: () => <DoneStep setup={setup} />,
  };

  return (
    <Modal
      open={shown === 'dialog'}
      labelledBy={heading}
      className={styles.dialog}
      closedBy={busy === 'saving' ? 'none' : 'closerequest'}
      onClose={() => {
        // It runs at every closing; as long as the setup itself has closed nothing, somebody has pressed Escape.
        if (setup.state.get()?.shown !== 'dialog') return;
        // On the last step there is nothing left to put off, so closing just closes; on an earlier
        // one Escape does the same as the button for later.
        if (step === 'done') setup.close();
        else void setup.putOff();
      }}
    >
      <div className={styles.frame}>
        <aside className={styles.side}>
          <DesignBrand />
          <p>
            <strong>{t('firstRun.brandVariant')}</strong>
            {progress}
          </p>
          <Progress step={step} />
        </aside>
        <div className={styles.main}>
          <div className={styles.session}>
            <SessionNotice />
          </div>
          {/* Another step begins at its top. */}
          <div key={step} className={styles.content}>
            <header>
              <p className={styles.progress}>{progress}</p>
              <h2 id={heading} tabIndex={-1} ref={focus}>
                {t(`firstRun.titles.${step}`)}
              </h2>
              {hasFound(state) && <p>{t(`firstRun.leads.${step}`)}</p>}
            </header>
            {message && (
              <Notice tone="error" icon="alert">
                {t(`firstRun.${message}`)}
              </Notice>
            )}
            {contents[step]()}
          </div>
          {step === 'review' && review && <ReviewTicks setup={setup} review={review} busy={busy !== null} />}
          <Footer setup={setup} state={state} name={name} />
        </div>
      </div>
    </Modal>
  );
}

/**
 * Defined outside the component so that the ref stays the same function from render to render.
 * React then calls it only when a heading comes or goes (with null), which is once per step
 * because of the key; an inline function would run at each render and pull the focus out of the
 * field somebody is typing in.
 */
const focus = (heading: HTMLElement | null): void => heading?.focus();

/** The name in the field, and why it was not taken. */
export interface NameField {
  /**
   * What was written, or the name in use as long as nothing was written since it came into use.
   */
  readonly text: string;
  /** Until it is known what the person is called, no other name can be kept. */
  readonly locked: boolean;
  /**
   * Set only by a refused save, and gone again with the next change of the text.
   */
  readonly problem: DisplayNameProblem | null;
  readonly write: (text: string) => void;
  /** Answers whether the name that stands there is in use. */
  readonly keep: () => Promise<boolean>;
}

/**
 * Keeps the written text together with the name that was in use when it was written. That makes a
 * stale text recognizable by comparison, with no effect to reset it.
 */
function useName(): NameField {
  const { names, saveDisplayName } = useProfile();
  // The name somebody chose goes before the one from the platform; the empty string stands for
  // neither, or for names that are not loaded yet.
  const known = names?.displayName ?? names?.eCampusName ?? '';
  const [field, setField] = useState({ known, text: known, problem: null as NameField['problem'] });
  // Another name came into use: it takes the place of what was written.
  const { text, problem } = field.known === known ? field : { text: known, problem: null };
  return {
    text,
    locked: names === null,
    problem,
    // Ties the text to the name in use now: written while "A" is in use, it counts until "B" comes
    // into use, and then "B" is shown.
    write: (next) => setField({ known, text: next, problem: null }),
    keep: async () => {
      // With no names loaded, or with an unchanged text, there is nothing to save; answering true
      // keeps an untouched field from standing in the way of finishing.
      if (!names || text === known) return true;
      const answer = await saveDisplayName(text);
      // Only an answer that arrived and refused the name carries a problem to show at the field. A
      // call that failed leaves the field as it is and is told by the false alone.
      if (answer.ok && !answer.data.saved) setField({ known, text, problem: answer.data.problem });
      return answer.ok && answer.data.saved;
    },
  };
}

/**
 * Positions count from 0 and step numbers from 1, hence the + 1. With current = 3, the entries 1
 * and 2 get a check, 3 shows its number, and 1 to 3 are marked as reached; undefined leaves the
 * attribute out for the rest.
 */
function Progress({ step }: { readonly step: SetupStep }) {
  const t = useTexts();
  const current = stepNumber(step);
  return (
    <ol aria-label={t('firstRun.progressLabel')}>
      {firstRunSteps.map((one, at) => (
        <li key={one} aria-current={one === step ? 'step' : undefined} data-reached={at + 1 <= current || undefined}>
          <span>{at + 1 < current ? <Icon name="check" size={14} /> : at + 1}</span>
          {t(`firstRun.steps.${one}`)}
        </li>
      ))}
    </ol>
  );
}

interface FooterProps {
  readonly setup: Setup;
  readonly state: SetupState;
  readonly name: NameField;
}

/** What whoever hears the setup is told while the focus stays where it is. */
function newsOf(state: SetupState, t: Translate): string | null {
  const { busy, message, plans, record, search, waiting } = state;
  // Work in progress goes before everything else, even before a message that is still there.
  if (busy) return t('firstRun.working');
  // Others say what went wrong, or that one has to sign in: what was found before is no news then.
  if (message || waiting) return null;
  if (record.step === 'selection') return t(hasFound(state) ? 'firstRun.leads.selection' : 'firstRun.noPlans');
  // The same choice of source as in the course step: saved plans count only until a search has
  // answered, so an answer with no courses is news even if plans exist.
  const noCourses = (search?.courses ?? plans).length === 0;
  return record.step === 'course' && noCourses ? t('firstRun.noCourses') : null;
}

/** Where one goes from here. The buttons keep their place from step to step. */
function Footer({ setup, state, name }: FooterProps) {
  const t = useTexts();
  const { step } = state.record;
  // Reading can be left at any time, so only saving locks the buttons for back and later.
  const saving = state.busy === 'saving';
  // A review without a preview gets no back button here, because NextAction then offers the way
  // back to the selection itself.
  const hasBack = step !== 'welcome' && step !== 'done' && (step !== 'review' || state.review !== null);
  return (
    <footer className={styles.footer}>
      {step !== 'done' && (
        <ActionButton type="button" className="ghost" disabled={saving} onClick={() => void setup.putOff()}>
          {t('firstRun.later')}
        </ActionButton>
      )}
      <SaidOnce sentence={newsOf(state, t)} />
      <p>
        {state.busy && (
          <>
            <Spinner />
            {t('firstRun.working')}
          </>
        )}
      </p>
      {hasBack && (
        <SetupAction
          label={t(step === 'review' ? 'firstRun.backSelection' : 'firstRun.back')}
          busy={saving}
          action={setup.goBack}
        />
      )}
      <NextAction setup={setup} state={state} name={name} />
    </footer>
  );
}

/**
 * The one primary button of each step. It is locked by reading as well as by saving, and some
 * steps add a condition of their own.
 */
function NextAction({ setup, state, name }: FooterProps) {
  const t = useTexts();
  const { theme } = useAppearance();
  const { chosen, record, review } = state;
  const shared = { primary: true, busy: state.busy !== null };
  switch (record.step) {
    case 'welcome':
      return <SetupAction {...shared} label={t('firstRun.start')} action={() => setup.goTo('course')} />;
    case 'course':
      return (
        <SetupAction
          {...shared}
          label={t('firstRun.next')}
          disabled={record.course === null}
          action={() => setup.goTo('selection')}
        />
      );
    case 'selection':
      return (
        <SetupAction
          {...shared}
          label={t('firstRun.preview')}
          disabled={chosen === null}
          action={() => void setup.prepare(chosen)}
        />
      );
    // With a preview, the import waits for the ticks that canConfirm asks for: a plan with
    // warnings and no existing one needs only the tick for the warnings.
    case 'review':
      return review ? (
        <SetupAction
          {...shared}
          label={t('firstRun.import')}
          disabled={!canConfirm(review)}
          action={() => void setup.confirm()}
        />
      ) : (
        <SetupAction {...shared} label={t('firstRun.backSelection')} action={() => setup.goTo('selection')} />
      );
    case 'connections':
      return <SetupAction {...shared} label={t('firstRun.next')} action={() => setup.goTo('preferences')} />;
    // The name is the one preference that is not kept while it is chosen, so its keep goes along
    // and is run by the setup. The theme is the one the window shows now.
    case 'preferences':
      return (
        <SetupAction {...shared} label={t('firstRun.finish')} action={() => void setup.finish(theme, name.keep)} />
      );
    case 'done':
      return <SetupAction {...shared} label={t('firstRun.close')} action={() => setup.close()} />;
  }
}
