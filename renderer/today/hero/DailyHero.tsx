import type { ReactNode, Ref } from 'react';
import { dateFormat } from '../../kit/formats';
import { useTexts } from '../../kit/texts';
import styles from './DailyHero.module.css';
import { dailyMode, dailyPhase, isoWeek } from './dayTime';
import { Scene } from './Scene';

interface DailyHeroProps {
  readonly now: Date;
  /** Today in Berlin, "YYYY-MM-DD". */
  readonly date: string;
  readonly firstName: string | null;
  readonly headingRef: Ref<HTMLHeadingElement>;
  /** One sentence about the day. */
  readonly lead: string | null;
  /** What stands below the greeting, and in the column beside it. */
  readonly children: ReactNode;
  readonly side: ReactNode;
}

const longDay: Intl.DateTimeFormatOptions = {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  timeZone: 'Europe/Berlin',
};

/** Greets by the time of day, before a scene of it. */
export function DailyHero({ now, date, firstName, headingRef, lead, children, side }: DailyHeroProps) {
  const t = useTexts();
  return (
    <div className={styles.hero}>
      <Scene condition="none" phase={dailyPhase(now)} />
      <div className={`today-main ${styles.column}`}>
        <header className={styles.greeting}>
          <p>
            <time dateTime={date}>{dateFormat(longDay).format(now)}</time> · {t('daily.week', { week: isoWeek(date) })}
          </p>
          <h1 ref={headingRef} tabIndex={-1}>
            {t(`daily.greet.${dailyMode(now)}`)}
            {firstName === null ? '!' : t('daily.greetName', { name: firstName })}
          </h1>
          {lead !== null && <p className={styles.lead}>{lead}</p>}
        </header>
        {children}
      </div>
      <div className={`today-side ${styles.column}`}>
        <div className={styles.weather} />
        {side}
      </div>
    </div>
  );
}
