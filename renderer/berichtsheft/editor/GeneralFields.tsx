import { Switch } from '@fluentui/react-components';
import type { ReactNode } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { Section } from '../../kit/Section';
import { useTexts } from '../../kit/texts/texts';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import { weekLabel } from '../reportTexts';
import { fits, isBlank } from '../rules/draft';
import { entriesIn, isLocked } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './GeneralFields.module.css';

/** What concerns the whole week. */
export function GeneralFields() {
  const t = useTexts();
  return (
    <Section title={t('berichtsheft.general')}>
      <div className={styles.fields}>
        <NumberField />
        <SectionField />
      </div>
      <External />
    </Section>
  );
}

function NumberField() {
  const t = useTexts();
  const entries = useBook(entriesIn);
  const hint = useWeek(
    ({ draft, defaults }) => (defaults?.applied.number === draft.number ? defaults.number : null),
    null,
  );
  const from = hint?.basis === 'counted' ? entries.find((entry) => entry.requestId === hint.from.requestId) : undefined;
  return (
    <TextField name="number" spellCheck={false}>
      {hint && (
        <Note icon="sparkles">
          {hint.basis === 'position'
            ? t('berichtsheft.auto.numberPosition', { position: hint.position })
            : from
              ? t('berichtsheft.auto.numberCounted', { week: weekLabel(from, t), number: hint.from.number })
              : t('berichtsheft.auto.numberCountedPlain', { number: hint.from.number })}
        </Note>
      )}
    </TextField>
  );
}

function SectionField() {
  const t = useTexts();
  const book = useReportBook();
  const locked = useBook(isLocked);
  const fromPlan = useWeek(({ draft, defaults }) => defaults?.applied.section === draft.section, false);
  const suggestion = useWeek(({ defaults }) => defaults?.section, undefined);
  const blank = useWeek(({ draft }) => isBlank(draft.section), false);
  const longest = useWeek(({ report }) => report.maxLengths?.section, undefined);
  const options = suggestion?.kind === 'several' ? suggestion.options.filter((title) => fits(title, longest)) : [];
  return (
    <TextField name="section">
      {fromPlan && <Note icon="sparkles">{t('berichtsheft.auto.sectionPlan')}</Note>}
      {blank && options.length > 0 && (
        <div className={styles.choices} role="group" aria-label={t('berichtsheft.auto.sectionSeveral')}>
          <Note icon="sparkles">{t('berichtsheft.auto.sectionSeveral')}</Note>
          {options.map((title) => (
            <ActionButton
              key={title}
              type="button"
              className="btn-sm"
              disabled={locked}
              onClick={() => book.write({ section: title })}
            >
              {title}
            </ActionButton>
          ))}
        </div>
      )}
    </TextField>
  );
}

interface TextFieldProps {
  readonly name: 'number' | 'section';
  readonly spellCheck?: boolean;
  readonly children: ReactNode;
}

function TextField({ name, spellCheck, children }: TextFieldProps) {
  const t = useTexts();
  const book = useReportBook();
  const locked = useBook(isLocked);
  const field = useKeptFocus<HTMLInputElement>(locked);
  const text = useWeek(({ draft }) => draft[name], '');
  const changed = useWeek(({ saved, draft }) => saved[name] !== draft[name], false);
  const longest = useWeek(({ report }) => report.maxLengths?.[name], undefined);
  return (
    <div className={styles.field} data-changed={changed || undefined}>
      <ProductTextInput
        ref={field}
        showLabel
        label={t(`berichtsheft.${name}`)}
        autoComplete="off"
        spellCheck={spellCheck}
        disabled={locked}
        {...(longest !== undefined && { maxLength: longest })}
        value={text}
        onChange={({ target }) => book.write({ [name]: target.value })}
      />
      {children}
    </div>
  );
}

function External() {
  const t = useTexts();
  const book = useReportBook();
  const locked = useBook(isLocked);
  const toggle = useKeptFocus<HTMLInputElement>(locked);
  const external = useWeek(({ draft }) => draft.external, false);
  const changed = useWeek(({ saved, draft }) => saved.external !== draft.external, false);
  const isInternship = useWeek(({ hasInternship }) => hasInternship, false);
  return (
    <div className={styles.field} data-changed={changed || undefined}>
      <Switch
        input={{ ref: toggle }}
        className={styles.switch}
        label={t('berichtsheft.external')}
        checked={external}
        disabled={locked}
        onChange={(_, { checked }) => book.write({ external: checked })}
      />
      {isInternship && !external && <Note icon="info">{t('berichtsheft.internshipHint')}</Note>}
    </div>
  );
}

const Note = ({ icon, children }: { readonly icon: IconName; readonly children: string }) => (
  <p className={styles.note}>
    <Icon name={icon} size={14} />
    {children}
  </p>
);
