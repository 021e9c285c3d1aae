import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { weekday } from '../reportTexts';
import { standingLines } from '../rules/defaults';
import { isFillLocked, type EditedWeek } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './Proposals.module.css';
import { SaidAtFirst } from './SaidAtFirst';

const daysWithProposals = ({ draft, defaults }: EditedWeek) => (defaults ? standingLines(draft, defaults.applied) : []);

/** Says that a day holds the class's lines, and takes them out again. */
export function DayProposals({ date }: { readonly date: string }) {
  const t = useTexts();
  const book = useReportBook();
  const locked = useBook(isFillLocked);
  const stands = useWeek((content) => daysWithProposals(content).some((day) => day.date === date), false);
  if (!stands) return null;
  return (
    <span className={styles.day}>
      <Icon name="sparkles" className={styles.mark} />
      {t('berichtsheft.lines.day')}
      <ActionButton
        type="button"
        className="ghost btn-sm"
        aria-label={t('berichtsheft.lines.dropOf', { day: weekday(date) })}
        disabled={locked}
        onClick={() => book.dropProposals(date)}
      >
        {t('berichtsheft.lines.drop')}
      </ActionButton>
    </span>
  );
}

/** Asks to check the class's lines before they are saved. */
export function ProposalsNote() {
  const t = useTexts();
  const count = useWeek((content) => daysWithProposals(content).length, 0);
  const sentence = count > 0 ? t('berichtsheft.lines.put', { count }) : null;
  return (
    <>
      <SaidAtFirst sentence={sentence} />
      {sentence !== null && (
        <p className={styles.note}>
          <Icon name="sparkles" />
          {sentence}
        </p>
      )}
    </>
  );
}
