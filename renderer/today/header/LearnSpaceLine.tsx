/*
 * Says in one line whether the learn space runs, where, and for how long. Two plain functions turn
 * the status into texts, and the component puts them side by side.
 */
import type { LearnSpaceStatus } from '../../../bridge/learnSpace';
import type { Translate } from '../../../texts';
import { SaidOnce } from '../../kit/SaidOnce';
import { learningDurationText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import styles from './TodayHeader.module.css';

/**
 * Goes from the least known to the most: not running, running with no server known, on a server,
 * in a building there.
 */
function stateText({ running, server, building }: LearnSpaceStatus, t: Translate): string {
  if (!running) return t('today.learnSpace.off');
  if (server === null) return t('today.learnSpace.on');
  return building === null
    ? t('today.learnSpace.onServer', { server })
    : t('today.learnSpace.onBuilding', { server, building: t(`courses.buildings.${building}`) });
}

function sinceText({ running, since }: LearnSpaceStatus, now: Date, t: Translate): string | undefined {
  if (!running || since === null) return undefined;
  // `since` is in milliseconds, the duration in whole seconds: 90,500 ms give 90. Below 60, which
  // includes a start slightly ahead of `now`, the text speaks of a moment instead.
  const seconds = Math.floor((now.getTime() - since) / 1000);
  if (seconds < 60) return t('today.learnSpace.sinceMoment');
  return t('today.learnSpace.since', { duration: learningDurationText(seconds, t) });
}

/** Whether the virtual classroom's program runs, and since when. */
export function LearnSpaceLine({ status, now }: { readonly status: LearnSpaceStatus; readonly now: Date }) {
  const t = useTexts();
  const since = sinceText(status, now, t);
  // An undefined `data-running` leaves the attribute out, where false would be written as "false".
  // SaidOnce gets the sentence without the duration, so its text doesn't change just because time
  // passes.
  return (
    <p className={styles.learnSpace} data-running={status.running || undefined} title={t('today.learnSpace.hint')}>
      <i className={styles.dot} />
      <span>{stateText(status, t)}</span>
      {since && <span> · {since}</span>}
      <SaidOnce sentence={stateText(status, t)} />
    </p>
  );
}
