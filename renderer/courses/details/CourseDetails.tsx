/*
 * Turns the chosen item into the row, path and offers that KmDetailPanel shows. With no item it
 * passes undefined, and the panel falls back to the facts of the level.
 */
import { useTexts } from '../../kit/texts/texts';
import { rowOf } from '../model/itemRow';
import type { ItemActions } from '../useItemActions';
import { KmDetailPanel, type Selection } from './KmDetailPanel';
import type { LevelSummary } from './LevelFacts';
import type { Details } from './useDetails';

interface CourseDetailsProps {
  readonly details: Details;
  readonly level: LevelSummary;
  /** The files marked as new on the open level. */
  readonly newHere: ReadonlySet<string>;
  readonly actions: ItemActions;
}

/** The panel beside the open level's list. */
export function CourseDetails({ details, level, newHere, actions }: CourseDetailsProps) {
  const t = useTexts();
  const { item, path, narrow, drawerOpen, closeRef, close } = details;
  // An item Plan in the course Netze gets a path that ends in "Netze › Plan".
  const selected: Selection | undefined = item && {
    row: rowOf(item, { isNew: newHere.has(item.id), busy: actions.opening === item.id }, t),
    path: [t('nav.myCourses'), ...path.map(({ title }) => title), item.title].join(' › '),
    offers: actions.offersOf(item),
  };
  // In a wide window open is true even with nothing chosen; in a narrow one drawerOpen decides.
  return (
    <KmDetailPanel
      modal={narrow}
      open={!narrow || drawerOpen}
      closeRef={closeRef}
      onClose={close}
      level={level}
      selected={selected}
    />
  );
}
