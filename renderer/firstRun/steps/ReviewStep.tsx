/*
 * Draws the review of a plan that was read from a PDF. Everything shown comes from the `review` it
 * is given, and nothing is kept here: the buttons and ticks call `setup`, and the result is seen
 * when a new `review` is passed in. `ReviewStep` makes the long part with facts, original,
 * warnings and tables. `ReviewTicks` is exported on its own, so that it can be placed apart from
 * that part while reading the same `review`.
 */
import { Checkbox } from '@fluentui/react-components';
import type { CurriculumPreview, ScheduleWarning } from '../../../bridge/plan';
import { Folded } from '../../kit/Folded';
import { Icon } from '../../kit/Icon';
import { Notice } from '../../kit/Notice';
import { appLanguage, currentLocale, useTexts } from '../../kit/texts/texts';
import { PdfViewer } from '../../preview/pdf/PdfViewer';
import { planDate } from '../../workspace/plan/events';
import { CurriculumTable } from '../CurriculumTable';
import type { Setup } from '../Setup';
import { SetupAction } from '../SetupAction';
import { wantedTicks, type Review } from '../setupState';
import styles from './ReviewStep.module.css';

interface ReviewStepProps {
  readonly setup: Setup;
  readonly review: Review;
  readonly busy: boolean;
}

/** What was read from the PDF, beside the PDF itself and what it would replace. */
export function ReviewStep({ setup, review, busy }: ReviewStepProps) {
  const t = useTexts();
  // The viewer needs both the data in `original` and the wish in `originalShown`. Hiding it
  // therefore leaves the data alone, and a wish without data draws nothing.
  const { original, originalShown, preview } = review;
  // The three cases are independent: `duplicate`, warnings and `existing` can each add their part
  // to the page. With `existing`, the two tables get each other's schedule as `comparison`, and
  // only the old one is marked as replaced.
  const { duplicate, existing, extracted, proposed, warnings } = preview;
  // The cells to mark as uncertain are the sources of all warnings in one set. Sources ['a', 'b'],
  // none, and ['b'] give a and b; a warning without a source adds nothing.
  return (
    <>
      <div className={styles.about}>
        <Facts preview={preview} />
        <SetupAction
          label={t(originalShown ? 'firstRun.hidePdf' : 'firstRun.originalPdf')}
          icon="eye"
          busy={busy}
          action={() => void setup.showOriginal(!originalShown)}
        />
      </div>
      {original && originalShown && (
        <div className={styles.original}>
          <PdfViewer data={original} onProblem={setup.originalFailed} />
        </div>
      )}
      {duplicate && (
        <Notice tone="info" icon="info">
          {t('firstRun.duplicate')}
        </Notice>
      )}
      {warnings.length > 0 && <Warnings warnings={warnings} />}
      <CurriculumTable
        schedule={extracted}
        label={t('firstRun.extractedTable')}
        uncertain={new Set(warnings.flatMap(({ source = [] }) => source))}
      />
      {existing && (
        <>
          <Folded open title={t('firstRun.beforeAfter', { name: existing.fileName })}>
            <CurriculumTable
              schedule={existing.schedule}
              label={t('firstRun.existingTable')}
              comparison={proposed}
              isReplaced
            />
            <CurriculumTable schedule={proposed} label={t('firstRun.proposedTable')} comparison={existing.schedule} />
          </Folded>
          <p className={styles.hint}>{t('firstRun.protection')}</p>
        </>
      )}
    </>
  );
}

function Facts({ preview }: { readonly preview: CurriculumPreview }) {
  const t = useTexts();
  const { accountName, course, extracted, source } = preview;
  const { documentTitle, fileName, kind, path } = source;
  // Each name is both the React key and the end of a text key, so it has to be unique and to exist
  // under `firstRun`. `as const` keeps the names as literal types for that. A source that is not
  // local is told as its way: path ['A', 'B'] with the title 'Plan' becomes 'zUdirav → A → B →
  // Plan'.
  const facts = [
    ['file', fileName],
    ['account', accountName],
    ['courseLabel', course.title],
    ['source', kind === 'local' ? t('firstRun.localSource') : ['zUdirav', ...path, documentTitle].join(' → ')],
    [
      'issued',
      extracted.issued === undefined ? t('firstRun.unknown') : planDate(extracted.issued, appLanguage(currentLocale())),
    ],
  ] as const;
  return (
    <dl>
      {facts.map(([name, value]) => (
        <div key={name}>
          <dt>{t(`firstRun.${name}`)}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

function Warnings({ warnings }: { readonly warnings: readonly ScheduleWarning[] }) {
  const t = useTexts();
  // A line is built from up to three parts, and empty ones are dropped before joining. Row 4 with
  // the source ['Mo', '', 'Java'] ends in the row's text, then 'Mo | Java'. The row is compared
  // with undefined, so that row 0 would still be told. The position is the key, because nothing
  // here makes kind and row unique.
  return (
    <section className={styles.warnings}>
      <Icon name="alert" />
      <h3>{t('firstRun.warnings')}</h3>
      <ul>
        {warnings.map(({ kind, row, source = [] }, at) => (
          <li key={at}>
            {[
              t(`firstRun.warning.${kind}`),
              row !== undefined && t('firstRun.row', { number: row }),
              source.filter(Boolean).join(' | '),
            ]
              .filter(Boolean)
              .join(' · ')}
          </li>
        ))}
      </ul>
    </section>
  );
}

/** What has to be ticked before the plan is taken over; it stays in sight above the button that waits for it. */
export function ReviewTicks({ setup, review, busy }: ReviewStepProps) {
  const t = useTexts();
  const wanted = wantedTicks(review);
  // The names are also the fields of `review` that hold the ticks and the fields that `setup.tick`
  // changes, so they have to match there.
  const ticks = (['replace', 'warningsRead'] as const).filter((name) => wanted[name]);
  if (ticks.length === 0) return null;
  // Fluent's checkbox may report 'mixed' as well as a boolean; the comparison with true lets only
  // a real tick count.
  return (
    <div className={styles.ticks}>
      {ticks.map((name) => (
        <Checkbox
          key={name}
          label={t(name === 'replace' ? 'firstRun.replace' : 'firstRun.acknowledge')}
          checked={review[name]}
          disabled={busy}
          onChange={(_event, { checked }) => setup.tick({ [name]: checked === true })}
        />
      ))}
    </div>
  );
}
