/*
 * Draws a verdict as an icon and gives its meaning as accessible label and tooltip, from the texts
 * unless the caller passes its own. The icons table is the one place to extend: the Verdict type
 * and the check in isVerdict both follow its keys.
 */
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';
import { useTexts } from '../kit/texts/texts';
import styles from './RichText.module.css';

const icons = {
  correct: 'checkCircle',
  wrong: 'xCircle',
  partial: 'halfCircle',
} as const satisfies Readonly<Record<string, IconName>>;
export type Verdict = keyof typeof icons;

/**
 * Only own keys count, so an inherited name such as toString is no verdict, which the in operator
 * would accept.
 */
export const isVerdict = (word: string): word is Verdict => Object.hasOwn(icons, word);

interface VerdictIconProps {
  readonly verdict: Verdict;
  readonly label?: string | undefined;
}

/** What the platform says of an answer. */
export function VerdictIcon({ verdict, label }: VerdictIconProps) {
  const t = useTexts();
  const text = label ?? t(`review.verdict.${verdict}`);
  return (
    <span className={styles.verdict} data-verdict={verdict} role="img" aria-label={text} title={text}>
      <Icon name={icons[verdict]} />
    </span>
  );
}
