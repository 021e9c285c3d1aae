/*
 * Shows how filling from proposals stands, and offers the controls for it. ReportFill decides
 * between a one-line note and the full FillPanel; both read the same fields of the week from the
 * book state, so the switch follows as soon as a fill starts or proposals arrive. In the panel,
 * the click goes to the book, and its result comes back as filling, fillOutcome or a failure in
 * the proposals.
 */
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { errorText } from '../../kit/texts/errorText';
import { Icon } from '../../kit/Icon';
import { SaidOnce } from '../../kit/SaidOnce';
import { Segmented } from '../../kit/Segmented';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { dayTitle, weekLabel } from '../reportTexts';
import { isFillLocked, openEntry, shownDay } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import { FillOutcome } from './FillOutcome';
import styles from './ReportFill.module.css';

/** Fills empty days with what the class did. */
export function ReportFill() {
  const t = useTexts();
  const proposals = useBook(({ week }) => week?.proposals ?? null);
  const filling = useBook(({ week }) => week?.filling ?? false);
  const outcome = useBook(({ week }) => week?.fillOutcome ?? null);
  // The panel appears once there is something to act on or report. With proposals loaded, none
  // available, no failure, no fill running and no outcome, the compact line says there is nothing;
  // with proposals still null it says they are being checked.
  if (filling || outcome || proposals?.available || proposals?.failure) return <FillPanel />;
  const state = t(proposals ? 'berichtsheft.fill.noneCompact' : 'berichtsheft.fill.checking');
  return (
    <p className={`report-fill ${styles.compact ?? ''}`}>
      {proposals ? <Icon name="info" /> : <Spinner />}
      {state}
      <SaidOnce sentence={state} />
    </p>
  );
}

/**
 * Needs to cope with proposals being null, since a running fill or an earlier outcome is enough to
 * bring the panel up.
 */
function FillPanel() {
  const t = useTexts();
  const book = useReportBook();
  const proposals = useBook(({ week }) => week?.proposals ?? null);
  const filling = useBook(({ week }) => week?.filling ?? false);
  const outcome = useBook(({ week }) => week?.fillOutcome ?? null);
  const fillScope = useBook(({ week }) => week?.fillScope ?? 'day');
  const locked = useBook(isFillLocked);
  const entry = useBook(openEntry);
  const day = useBook(shownDay);
  const count = useWeek(({ draft }) => draft.days.length, 0);

  const failure = proposals?.failure;
  // Missing proposals count as waiting too. The checks below test waiting first, so
  // proposals.available is read only when proposals isn't null.
  const waiting = filling || proposals === null;
  const disabled = locked || waiting;
  // A stored choice of "day" holds only while a day is shown. With fillScope "day" and day
  // undefined, the control and the hint show "week"; the stored choice isn't touched, so "day"
  // returns along with a shown day.
  const scope = fillScope === 'day' && day !== undefined ? 'day' : 'week';
  // The order matters: waiting hides an older failure during a retry, and a failure hides the
  // plain "unavailable" text. When proposals are available the value is false, which React renders
  // as nothing, while the status element itself stays in place for screen readers.
  const status = waiting
    ? t('berichtsheft.fill.filling')
    : failure
      ? `${t('berichtsheft.fill.failed')} ${errorText(failure)}`
      : !proposals.available && t('berichtsheft.fill.unavailable');
  return (
    <section className={`report-fill ${styles.panel ?? ''}`} aria-label={t('berichtsheft.fill.button')}>
      <div className={styles.head}>
        <ActionButton
          type="button"
          title={t('berichtsheft.fill.about')}
          disabled={disabled || !proposals.available}
          onClick={book.fill}
        >
          <BusyIcon busy={waiting} icon="sparkles" />
          {t('berichtsheft.fill.button')}
        </ActionButton>
        <Segmented
          label={t('berichtsheft.fill.scopeLabel')}
          value={scope}
          disabled={disabled}
          options={[
            { value: 'day', label: t('berichtsheft.fill.scopeDay'), disabled: day === undefined },
            { value: 'week', label: t('berichtsheft.fill.scopeWeek') },
          ]}
          onChange={book.chooseFillScope}
        />
      </div>
      <p className={styles.about}>{t('berichtsheft.fill.about')}</p>
      <div className={styles.status} role="status">
        {status}
        {failure && !waiting && (
          <ActionButton type="button" className="btn-sm" disabled={locked} onClick={book.fill}>
            {t('common.retry')}
          </ActionButton>
        )}
      </div>
      <p className={styles.about}>
        {scope === 'day' && day !== undefined
          ? t('berichtsheft.fill.scopeHintDay', { day: dayTitle(day) })
          : t('berichtsheft.fill.scopeHintWeek', { week: weekLabel(entry, t), count })}
        {` · ${t('berichtsheft.fill.source')}`}
      </p>
      {outcome && <FillOutcome outcome={outcome} />}
    </section>
  );
}
