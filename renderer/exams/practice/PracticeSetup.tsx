/*
 * Lets the user pick which questions to practise, whether to shuffle them and whether to keep the
 * original time limit, then starts the run. The choices live with the owner: the controls display
 * them and report changes, and the component stores none of its own. What can be picked is worked
 * out from the record and the last mistakes on each render, so the mode in effect may differ from
 * the stored one. The start button passes on the mode in effect.
 */
import { Checkbox, Radio, RadioGroup } from '@fluentui/react-components';
import { useId, type ReactNode, type Ref } from 'react';
import { practiceSummaryOf, type PracticeRecord } from '../../../bridge/practice';
import type { TextKey } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import { durationText } from '../model/examTexts';
import { StatePanel } from '../questionPage/StatePanel';
import panel from '../questionPage/StatePanel.module.css';
import { availableModes, type PracticeMode } from './practiceRun';
import type { PracticeChoices } from './usePractice';
import styles from './PracticeSetup.module.css';

interface ModeTexts {
  readonly label: TextKey;
  readonly hint?: TextKey;
}

/**
 * Being a Record over PracticeMode, this fails to compile when a mode is added without its texts.
 */
const modes: Readonly<Record<PracticeMode, ModeTexts>> = {
  full: { label: 'practice.setup.modeFull' },
  'original-mistakes': { label: 'practice.setup.modeOriginal', hint: 'practice.setup.modeOriginalHint' },
  'last-mistakes': { label: 'practice.setup.modeLast', hint: 'practice.setup.modeLastHint' },
};

interface PracticeSetupProps {
  readonly practice: PracticeRecord;
  readonly lastMistakes: readonly string[];
  readonly choices: PracticeChoices;
  readonly headingRef: Ref<HTMLHeadingElement>;
  /**
   * Receives just the field that changed, so the owner has to merge it into the other choices. The
   * checkbox value is compared with true because Fluent can also report "mixed".
   */
  readonly onChange: (change: Partial<PracticeChoices>) => void;
  readonly onStart: (mode: PracticeMode) => void;
  readonly onBack: () => void;
}

/** What there is to practise, and how. */
export function PracticeSetup(props: PracticeSetupProps) {
  const { practice, lastMistakes, choices, headingRef, onChange, onStart, onBack } = props;
  const t = useTexts();
  // Prefix for the heading ids. The suffixes "mode" and "time" tie each radio group to its title
  // through aria-labelledby, and the prefix keeps them unique on the page.
  const id = useId();
  const summary = practiceSummaryOf(practice);
  // Keeps the reasons that really left something out. With 3 questions, 2 usable and 1 of an
  // unsupported type, this is ['unsupportedType'], and the facts list 3 found, 2 usable and that
  // one reason. If it is empty, a single fact with the usable count is enough.
  const leftOut = (['unsupportedType', 'noSolution', 'unsafeContent'] as const).filter((reason) => summary[reason] > 0);
  const offered = availableModes(practice, lastMistakes);
  // A stored mode that is not on offer falls back to the first one that is, without writing this
  // back to the choices. If nothing is offered, chosen is undefined, the mode becomes "full" and
  // the count on the button 0.
  const chosen = offered.find(({ mode }) => mode === choices.mode) ?? offered[0];
  const mode = chosen?.mode ?? 'full';
  const seconds = practice.originalDurationSeconds;
  // Seconds are rounded to whole minutes before they are put into words: 5400 gives 90. A record
  // without a duration loses both the clock fact and the whole time section, so a time limit
  // cannot be picked for it.
  const duration = seconds === undefined ? undefined : durationText(Math.round(seconds / 60), t);
  return (
    <StatePanel
      tint="indigo"
      icon="practice"
      title={t('practice.setup.title')}
      headingRef={headingRef}
      actions={
        <>
          <ActionButton type="button" className="btn-primary" onClick={() => onStart(mode)}>
            {leftOut.length > 0 && mode === 'full'
              ? t('practice.setup.startWith', { count: chosen?.count ?? 0 })
              : t('practice.setup.start')}
          </ActionButton>
          <ActionButton type="button" onClick={onBack}>
            {t('practice.setup.back')}
          </ActionButton>
        </>
      }
    >
      <ul className={panel.facts}>
        {leftOut.length > 0 ? (
          <>
            <Fact icon="list">{t('practice.setup.found', { count: summary.questionCount })}</Fact>
            <Fact icon="check">{t('practice.setup.usable', { count: summary.usable })}</Fact>
            {leftOut.map((reason) => (
              <Fact key={reason} icon="info" isQuiet>
                {t(`practice.setup.${reason}`, { count: summary[reason] })}
              </Fact>
            ))}
          </>
        ) : (
          <Fact icon="list">{t('practice.setup.modeCount', { count: summary.usable })}</Fact>
        )}
        {duration !== undefined && <Fact icon="clock">{t('practice.setup.duration', { duration })}</Fact>}
      </ul>

      <Choice id={`${id}mode`} title={t('practice.setup.mode')}>
        <RadioGroup
          aria-labelledby={`${id}mode`}
          value={mode}
          onChange={(_, { value }) => {
            // The radio group reports a plain string. Looking it up among the offered modes turns
            // it back into a PracticeMode without a cast, and a value that is not offered changes
            // nothing.
            const picked = offered.find((each) => each.mode === value);
            if (picked) onChange({ mode: picked.mode });
          }}
        >
          {offered.map((each) => {
            // A mode without a hint, such as "full", passes undefined on, and Labelled then draws
            // no second line.
            const { label, hint } = modes[each.mode];
            return (
              <Radio
                key={each.mode}
                value={each.mode}
                label={
                  <Labelled hint={hint && t(hint)}>
                    {t(label)} <small>{t('practice.setup.modeCount', { count: each.count })}</small>
                  </Labelled>
                }
              />
            );
          })}
        </RadioGroup>
        <Checkbox
          checked={choices.shuffle}
          label={<Labelled hint={t('practice.setup.shuffleHint')}>{t('practice.setup.shuffle')}</Labelled>}
          onChange={(_, { checked }) => onChange({ shuffle: checked === true })}
        />
      </Choice>

      {duration !== undefined && (
        <Choice id={`${id}time`} title={t('practice.setup.time')}>
          <RadioGroup
            aria-labelledby={`${id}time`}
            value={choices.timed ? 'timed' : 'untimed'}
            onChange={(_, { value }) => onChange({ timed: value === 'timed' })}
          >
            <Radio value="untimed" label={t('practice.setup.untimed')} />
            <Radio
              value="timed"
              label={
                <Labelled hint={t('practice.setup.timedHint')}>{t('practice.setup.timed', { duration })}</Labelled>
              }
            />
          </RadioGroup>
        </Choice>
      )}
      <p className={styles.local}>
        <Icon name="lock" />
        {t('practice.badgeHint')}
      </p>
    </StatePanel>
  );
}

interface FactProps {
  readonly icon: IconName;
  readonly isQuiet?: boolean;
  readonly children: string;
}

const Fact = ({ icon, isQuiet, children }: FactProps) => (
  <li className={isQuiet ? styles.quiet : undefined}>
    <Icon name={icon} />
    {children}
  </li>
);

/**
 * The id lands on the heading, and the group inside must name the same id in aria-labelledby to be
 * announced with this title.
 */
const Choice = ({
  id,
  title,
  children,
}: {
  readonly id: string;
  readonly title: string;
  readonly children: ReactNode;
}) => (
  <section className={styles.choice}>
    <h3 id={id}>{title}</h3>
    {children}
  </section>
);

/**
 * The hint accepts an explicit undefined, so callers can pass an optional text straight through.
 * An empty string would still draw the hint element.
 */
const Labelled = ({ hint, children }: { readonly hint?: string | undefined; readonly children: ReactNode }) => (
  <span className={styles.labelled}>
    <span>{children}</span>
    {hint !== undefined && <span className={styles.hint}>{hint}</span>}
  </span>
);
