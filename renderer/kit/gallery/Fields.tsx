/*
 * Shows text fields with and without a visible label, with an icon, with a wrong value and
 * disabled, and a larger area for writing. The values are only defaults, so the fields keep what
 * is typed by themselves and no state is needed here.
 */
import { Icon } from '../Icon';
import { ProductTextArea } from '../ProductTextArea';
import { ProductTextInput } from '../ProductTextInput';
import { Section } from '../Section';
import { useTexts } from '../texts/texts';

/**
 * Each field gets a label even where none is shown, because the test of the gallery demands an
 * accessible name for every control it finds.
 */
export function Fields() {
  const t = useTexts();
  return (
    <Section title="ProductTextInput, ProductTextArea">
      <ProductTextInput
        type="search"
        label={t('mail.searchLabel')}
        placeholder={t('mail.searchPlaceholder')}
        contentBefore={<Icon name="search" />}
      />
      <ProductTextInput label={t('compose.subject')} showLabel defaultValue="Fachgespräch am Freitag" />
      <div className="gallery-line">
        <ProductTextInput label={t('courses.sortSize')} size={8} defaultValue={5} style={{ width: 80 }} />
        <ProductTextInput label={t('courses.sortName')} size={8} defaultValue="0815" aria-invalid />
        <ProductTextInput label={t('courses.sortDate')} size={8} defaultValue="04.03.2026" disabled />
      </div>
      <ProductTextArea label={t('chatgpt.message')} placeholder={t('chatgpt.placeholder')} rows={3} />
    </Section>
  );
}
