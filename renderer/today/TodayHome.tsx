import type { Ref } from 'react';
import { PageHeader } from '../kit/PageHeader';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts';
import { useWindowTitle } from '../kit/useWindowTitle';
import styles from './TodayHome.module.css';

interface TodayHomeProps {
  readonly active: boolean;
  /** The class's page is on screen. */
  readonly hidden: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
}

/** The day at a glance, which is still to come. */
export function TodayHome({ active, hidden, headingRef }: TodayHomeProps) {
  const t = useTexts();
  const title = t('nav.today');
  useWindowTitle(active, [title]);
  return (
    <main className={styles.page} hidden={hidden}>
      <PageHeader headingRef={headingRef} title={title} />
      <StateMessage icon="today" text={t('nav.comingTitle')} detail={t('nav.comingDetail')} />
    </main>
  );
}
