import { ProductTextArea } from '../../kit/ProductTextArea';
import { Section } from '../../kit/Section';
import { useTexts } from '../../kit/texts/texts';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import { isLocked } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './GeneralFields.module.css';

export function Remarks() {
  const t = useTexts();
  const book = useReportBook();
  const locked = useBook(isLocked);
  const field = useKeptFocus<HTMLTextAreaElement>(locked);
  const text = useWeek(({ draft }) => draft.remarks, '');
  const changed = useWeek(({ saved, draft }) => saved.remarks !== draft.remarks, false);
  const longest = useWeek(({ report }) => report.maxLengths?.remarks, undefined);
  return (
    <Section title={t('berichtsheft.remarks')}>
      <div className={styles.field} data-changed={changed || undefined}>
        <ProductTextArea
          ref={field}
          rows={3}
          label={t('berichtsheft.remarks')}
          placeholder={t('berichtsheft.optional')}
          disabled={locked}
          {...(longest !== undefined && { maxLength: longest })}
          value={text}
          onChange={({ target }) => book.write({ remarks: target.value })}
        />
      </div>
    </Section>
  );
}
