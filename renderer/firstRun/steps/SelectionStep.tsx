/*
 * Draws the choice among the documents that a search found for a course, and below it the actions
 * that lead to a plan without that choice. All of it is derived anew from `state` on each drawing,
 * and every action goes to `setup`. A plan saved earlier is offered at the end, folded, with its
 * table to look at before it is used.
 */
import { Radio, RadioGroup } from '@fluentui/react-components';
import type { CurriculumCandidate } from '../../../bridge/plan';
import { Notice } from '../../kit/Notice';
import { useTexts } from '../../kit/texts/texts';
import { CurriculumTable } from '../CurriculumTable';
import type { Setup } from '../Setup';
import { SetupAction } from '../SetupAction';
import { foundDocuments, savedPlan, searchableCourse, type SetupState } from '../setupState';
import { Folded } from '../../kit/Folded';
import { NoChoices } from './NoChoices';
import styles from './Steps.module.css';

interface SelectionStepProps {
  readonly setup: Setup;
  readonly state: SetupState;
}

/** What could be the course's plan, and the other ways to one. */
export function SelectionStep({ setup, state }: SelectionStepProps) {
  const t = useTexts();
  const { busy, chosen, othersShown, record, search, waiting } = state;
  // Any value but null means that something is running; it then locks the choice and the actions
  // together.
  const isBusy = busy !== null;
  // `others` is a count and not a list: the button for the other documents appears only above zero
  // and names that number.
  const { shown, others } = foundDocuments(state);
  const saved = savedPlan(state);
  // Both search buttons need a course that can be searched. The local PDF needs only some course
  // in the record, so it can stay usable when they are not.
  const canSearch = searchableCourse(record) !== undefined;
  // Issues are told only for a search wider than the courses. Scope 'extended' with one issue
  // shows the notice; scope 'courses' with one issue does not, nor does a search that is still
  // null.
  const isPartial = search !== null && search.scope !== 'courses' && search.issues.length > 0;
  // Before a choice, `chosen ?? ''` still hands the group a defined value, which keeps the choice
  // in `state` instead of in the group itself. Without candidates, `NoChoices` is told that a
  // search goes on while anything is busy or waiting, so that an empty list is not yet taken as
  // the result.
  return (
    <>
      <div className={styles.about}>
        <strong>{record.course?.title}</strong>
        <p>{t('firstRun.focusedSearch')}</p>
      </div>
      {isPartial && (
        <Notice tone="warning" icon="alert">
          {t('firstRun.partial')}
        </Notice>
      )}
      {shown.length > 0 ? (
        <RadioGroup
          className={styles.choices}
          aria-label={t('firstRun.choosePlan')}
          value={chosen ?? ''}
          disabled={isBusy}
          onChange={(_event, { value }) => setup.chooseDocument(value)}
        >
          {shown.map((candidate) => (
            <Radio key={candidate.id} value={candidate.id} label={<Document {...candidate} />} />
          ))}
        </RadioGroup>
      ) : (
        <NoChoices searching={isBusy || waiting !== null} text={t('firstRun.noPlans')} />
      )}
      <div className={styles.actions}>
        <SetupAction
          label={t('firstRun.localPdf')}
          icon="filePdf"
          busy={isBusy}
          disabled={record.course === null}
          action={() => void setup.prepare(null)}
        />
        {others > 0 && (
          <SetupAction
            label={othersShown ? t('firstRun.hideOtherPdfs') : t('firstRun.showOtherPdfs', { count: others })}
            busy={isBusy}
            action={() => setup.showOthers(!othersShown)}
          />
        )}
        <SetupAction
          label={t('firstRun.extendSearch')}
          busy={isBusy}
          disabled={!canSearch || search?.scope === 'extended'}
          action={() => void setup.search(true)}
        />
        <SetupAction
          label={t('firstRun.retry')}
          busy={isBusy}
          disabled={!canSearch}
          action={() => void setup.searchAgain()}
        />
        <SetupAction label={t('firstRun.none')} busy={isBusy} action={setup.skipPlan} />
      </div>
      {saved && (
        <Folded title={t('firstRun.savedPlan', { name: saved.plan.fileName })}>
          <CurriculumTable schedule={saved.plan.schedule} label={t('firstRun.existingTable')} />
          <div className={styles.actions}>
            <SetupAction
              label={t('firstRun.useSaved')}
              busy={isBusy}
              action={() => void setup.useSaved(saved.course.id)}
            />
          </div>
        </Folded>
      )}
    </>
  );
}

/**
 * Labels one candidate. Within this module the name hides the browser's global `Document`.
 */
function Document({ format, hints, path, size, title, updatedAt }: CurriculumCandidate) {
  const t = useTexts();
  // Only undefined parts are left out, so a size alone stands without the dot. If both are
  // missing, the joined text is empty and the line says instead that nothing is known.
  const about = [updatedAt, size].filter((text) => text !== undefined).join(' · ');
  return (
    <span className={styles.choice}>
      <strong>{title}</strong>
      <span>{path.join(' → ')}</span>
      <span>{about || t('firstRun.metadataUnknown')}</span>
      <span>{t(hints.length > 0 ? 'firstRun.matchHint' : 'firstRun.otherPdf')}</span>
      {format === 'unknown' && <span>{t('firstRun.unknownDocument')}</span>}
    </span>
  );
}
