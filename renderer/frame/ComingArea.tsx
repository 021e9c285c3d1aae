/*
 * Draws a placeholder page for an area, with its name in the window title, the top bar and the
 * heading.
 */
import type { Area } from '../../bridge/navigation';
import { PageHeader } from '../kit/PageHeader';
import { StateMessage } from '../kit/StateMessage';
import { useTexts } from '../kit/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useWindowTitle } from '../kit/useWindowTitle';
import { areaRows } from './areaRows';
import styles from './ComingArea.module.css';

interface ComingAreaProps {
  readonly area: Area;
  readonly active: boolean;
}

/** Stands where an area will be that this version does not have yet. */
export function ComingArea({ area, active }: ComingAreaProps) {
  const t = useTexts();
  // The sidebar's rows read the same table, so an area has the same symbol and name in both
  // places. The area is also the key of its single step in the path.
  const { icon, label } = areaRows[area];
  const name = t(label);
  useWindowTitle(active, [name]);
  return (
    <main className={styles.page}>
      <TopBarContent path={[{ key: area, label: name, icon }]} />
      <PageHeader title={name} />
      <StateMessage icon={icon} text={t('nav.comingTitle')} detail={t('nav.comingDetail')} />
    </main>
  );
}
