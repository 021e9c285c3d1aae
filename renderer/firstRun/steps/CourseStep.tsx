/*
 * Lets the trainee pick a course from a list or name one that exists only on this computer. The
 * list comes from the last search or, before there is one, from the saved plans; a choice goes to
 * setup and returns through the record. If the recorded course is not in the list, a line below
 * names it, so that it does not seem lost.
 */
import { Radio, RadioGroup } from '@fluentui/react-components';
import { useId, useState, type SubmitEvent } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import type { Setup } from '../Setup';
import { SetupAction } from '../SetupAction';
import type { SetupState } from '../setupState';
import { NoChoices } from './NoChoices';
import styles from './Steps.module.css';

interface CourseStepProps {
  readonly setup: Setup;
  readonly state: SetupState;
}

/** Whose plan is looked for: a course of the platform, or one that the trainee names. */
export function CourseStep({ setup, state }: CourseStepProps) {
  const t = useTexts();
  const { busy, plans, record, search, waiting } = state;
  const isBusy = busy !== null;
  // Only a missing search falls back to the plans. A search that found no courses gives an empty
  // list and leads to NoChoices.
  const courses = search?.courses ?? plans.map(({ course }) => course);
  const { course: chosen } = record;
  return (
    <>
      {courses.length > 0 ? (
        <RadioGroup
          className={styles.choices}
          aria-label={t('firstRun.courseLabel')}
          value={chosen?.id ?? ''}
          disabled={isBusy}
          onChange={(_event, { value }) => {
            // The radio group hands over just an id, so the title is looked up; an id that is not
            // in the list changes nothing.
            const course = courses.find(({ id }) => id === value);
            if (course) setup.chooseCourse({ id: course.id, title: course.title });
          }}
        >
          {courses.map(({ id, title }) => (
            <Radio
              key={id}
              value={id}
              label={
                <span className={styles.choice}>
                  <strong>{title}</strong>
                  <span>{t('firstRun.courseReference', { id })}</span>
                </span>
              }
            />
          ))}
        </RadioGroup>
      ) : (
        <NoChoices searching={isBusy || waiting !== null} text={t('firstRun.noCourses')} />
      )}
      {chosen && !courses.some(({ id }) => id === chosen.id) && (
        <p className={styles.hint}>{t('firstRun.savedCourse', { title: chosen.title })}</p>
      )}
      <div className={styles.actions}>
        <SetupAction label={t('firstRun.retry')} icon="refresh" busy={isBusy} action={() => void setup.searchAgain()} />
      </div>
      <LocalCourse busy={isBusy} onCreate={setup.createCourse} />
    </>
  );
}

interface LocalCourseProps {
  readonly busy: boolean;
  readonly onCreate: (name: string) => Promise<void>;
}

/** A course on this computer only, for a plan that does not lie on the platform. */
function LocalCourse({ busy, onCreate }: LocalCourseProps) {
  const t = useTexts();
  const hint = useId();
  const [name, setName] = useState('');
  const submit = (event: SubmitEvent) => {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    // The same condition as on the button, so that a submission by another way obeys it too. A
    // name of blanks alone is ignored; any other is passed on as typed, with its outer blanks.
    if (!busy && name.trim() !== '') void onCreate(name);
  };
  return (
    <form className={styles.local} onSubmit={submit}>
      <ProductTextInput
        label={t('firstRun.manualCourse')}
        showLabel
        aria-describedby={hint}
        maxLength={200}
        autoComplete="off"
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      <ActionButton disabled={busy || name.trim() === ''}>{t('firstRun.createLocalCourse')}</ActionButton>
      <p id={hint} className={styles.hint}>
        {t('firstRun.localCourseHint')}
      </p>
    </form>
  );
}
