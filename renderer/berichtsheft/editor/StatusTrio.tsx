/*
 * Sums up the week in three states: content, saving and handing in. Each has its own hook that
 * turns book state into the same State shape, and StatusTrio renders the three alike without
 * knowing which is which. Wide windows show the cards directly; narrow ones fold them into a
 * details element whose summary is the joined line.
 */
import { useState } from 'react';
import { Said } from '../../kit/Said';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { useNarrow } from '../../kit/page/useNarrow';
import type { ReportCompleteness } from '../rules/completeness';
import { factsOf, hasSaveFailed, openEntry, saveStatusModel } from '../state/bookState';
import { useBook, useWeek } from '../state/useBook';
import styles from './StatusTrio.module.css';
import { useSaveText } from './useSaveText';

/**
 * What a card needs, whatever it reports on.
 */
interface State {
  readonly name: string;
  readonly text: string;
  /**
   * Joined to the text with a dot in the card, but left out of the summary line.
   */
  readonly more?: string;
  /**
   * Shown as the card's tooltip and also rendered through Said.
   */
  readonly hint: string;
  readonly tone: 'quiet' | 'accent' | 'warn' | 'busy' | 'ok' | 'error';
  /** From 0 to 1. */
  readonly share?: number | undefined;
}

/**
 * Fallback for the time without a read week. It has no fraction, so the content card takes the
 * quiet "not applicable" form and draws no bar.
 */
const nothing: ReportCompleteness = {
  days: [],
  freeDays: 0,
  lines: { filled: 0, fields: 0 },
  hours: { set: 0, days: 0 },
};

/** How far content, saving and handing in are. A narrow window shows it in a line, and the rest when asked. */
export function StatusTrio() {
  const t = useTexts();
  const narrow = useNarrow();
  const [opened, setOpened] = useState(false);
  // The hooks run on each render, in a narrow window too, and their order here is the order of the
  // cards and of the line.
  const states = [useContentState(), useSaveState(), useSubmitState()];
  // Serves as both the label of the group and the visible summary, for example "name: text · name:
  // text · name: text".
  const line = states.map(({ name, text }) => `${name}: ${text}`).join(' · ');
  const cards = (
    <div className={styles.trio} role="group" aria-label={line}>
      {states.map(({ name, text, more, hint, tone, share }) => (
        <div key={name} className={styles.state} data-tone={tone} title={hint}>
          <h3>{name}</h3>
          <p>
            {tone === 'busy' && <Spinner />}
            {[text, more].filter(Boolean).join(' · ')}
            <Said>{` ${hint}`}</Said>
          </p>
          {share !== undefined && (
            <span className={styles.bar}>
              <span style={{ width: `${Math.round(share * 100)}%` }} />
            </span>
          )}
        </div>
      ))}
    </div>
  );
  // The details element is controlled: onToggle copies the browser's own open state back, so a
  // later render doesn't fold it up again.
  if (!narrow) return cards;
  return (
    <details className={styles.details} open={opened} onToggle={({ currentTarget }) => setOpened(currentTarget.open)}>
      <summary title={t('berichtsheft.progress.details')}>{line}</summary>
      {cards}
    </details>
  );
}

function useContentState(): State {
  const t = useTexts();
  const { lines, hours, freeDays } = useWeek((content) => factsOf(content).completeness, nothing);
  const { filled, fields, fraction } = lines;
  const more = [
    t('berichtsheft.progress.hoursSummary', { set: hours.set, days: hours.days }),
    ...(freeDays > 0 ? [t('berichtsheft.progress.freeDays', { count: freeDays })] : []),
  ].join(' · ');
  // Undefined differs from 0. A fraction of 0 still draws an empty bar and the tone "warn"; only
  // undefined means that there is nothing to fill in.
  const isApplicable = fraction !== undefined;
  // A fraction of 0.75 gives "warn" and a bar of 75%; exactly 1 gives "accent".
  return {
    name: t('berichtsheft.progress.content'),
    text: isApplicable ? t('berichtsheft.progress.fields', { filled, fields }) : t('berichtsheft.progress.fieldsNone'),
    more,
    hint: t(isApplicable ? 'berichtsheft.progress.contentHint' : 'berichtsheft.progress.notApplicableHint'),
    tone: !isApplicable ? 'quiet' : fraction === 1 ? 'accent' : 'warn',
    share: fraction,
  };
}

function useSaveState(): State {
  const t = useTexts();
  const text = useSaveText();
  const state = useBook(saveStatusModel);
  const failed = useBook(hasSaveFailed);
  const isBusy = state === 'saving' || state === 'submitting';
  // The tone puts a running save or submission before a failure, while the hint puts the failure
  // first. Without either, "all-saved" is "ok", and unsaved or pending changes are "warn".
  return {
    name: t('common.save'),
    text,
    hint: t(
      failed
        ? 'berichtsheft.progress.saveFailedKept'
        : state === 'saving'
          ? 'berichtsheft.savingDetail'
          : 'berichtsheft.progress.saveHint',
    ),
    tone: isBusy ? 'busy' : failed ? 'error' : state === 'all-saved' ? 'ok' : 'warn',
  };
}

function useSubmitState(): State {
  const t = useTexts();
  const submission = useBook(({ week }) => week?.submission);
  const isBusy = useBook(({ busy }) => busy === 'submit');
  const entry = useBook(openEntry);
  const name = t('berichtsheft.submit');
  const hint = t('berichtsheft.progress.submitHint');
  // A running submission comes before the stored phase, so handing in again shows as busy and not
  // as the earlier result.
  if (isBusy) return { name, hint, tone: 'busy', text: t('berichtsheft.submitting') };
  switch (submission?.phase) {
    case 'unconfirmed':
      return { name, hint, tone: 'warn', text: t('berichtsheft.progress.unconfirmed') };
    case 'submitted':
      return {
        name,
        hint: t('berichtsheft.submittedDetail', { status: submission.status }),
        tone: 'ok',
        text: t('berichtsheft.status.submitted'),
      };
    // Covers a failed submission as well as a week without one. Both show the entry's own status
    // label, or an empty text without an entry; only the tone sets the failure apart.
    default:
      return { name, hint, tone: submission?.phase === 'failed' ? 'error' : 'quiet', text: entry?.statusLabel ?? '' };
  }
}
