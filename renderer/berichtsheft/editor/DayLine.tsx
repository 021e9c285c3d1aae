import { memo, useId } from 'react';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import { weekday } from '../reportTexts';
import { isLocked, withLine } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './DayLine.module.css';

interface DayLineProps {
  readonly date: string;
  /** The day's place in the week, and the line's in the day. */
  readonly at: number;
  readonly row: number;
}

/** So many characters before its end a line shows how many it has. */
const nearEnd = 10;

/** One line of a day. It draws itself alone while it is written. */
export const DayLine = memo(function DayLine({ date, at, row }: DayLineProps) {
  const t = useTexts();
  const book = useReportBook();
  const id = useId();
  const locked = useBook(isLocked);
  const field = useKeptFocus<HTMLInputElement>(locked);
  const text = useWeek(({ draft }) => draft.days[at]?.lines[row] ?? '', '');
  const changed = useWeek(({ saved, draft }) => saved.days[at]?.lines[row] !== draft.days[at]?.lines[row], false);
  const put = useWeek(({ defaults }) => defaults?.applied.lines?.get(date)?.[row], undefined);
  const longest = useWeek(({ report }) => report.days[at]?.maxLineLength, undefined);
  return (
    <div className={styles.line} data-changed={changed || undefined}>
      <ProductTextInput
        ref={field}
        label={t('berichtsheft.lineOf', { day: weekday(date), number: row + 1 })}
        placeholder={t('berichtsheft.linePlaceholder')}
        autoComplete="off"
        aria-describedby={id}
        disabled={locked}
        {...(longest !== undefined && { maxLength: longest })}
        contentBefore={<span className={styles.number}>{row + 1}</span>}
        contentAfter={
          <span className={styles.notes}>
            {longest !== undefined && (
              <span className={styles.counter} data-near={text.length >= longest - nearEnd || undefined}>
                {text.length}/{longest}
              </span>
            )}
            {text !== '' && text === put && <span id={id}>{t('berichtsheft.lines.tag')}</span>}
          </span>
        }
        value={text}
        onChange={({ target }) => book.edit((content) => withLine(content, date, row, target.value))}
      />
    </div>
  );
});
