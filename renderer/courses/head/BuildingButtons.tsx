/*
 * Draws a button for each building that buildingsAmong finds in the items, and hands a click on to
 * enterRoom.
 */
import type { RepositoryItem } from '../../../bridge/courses';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { useTexts } from '../../kit/texts/texts';
import { buildingsAmong } from '../model/learnSpace';
import type { ItemActions } from '../useItemActions';

interface BuildingButtonsProps extends Pick<ItemActions, 'opening' | 'enterRoom'> {
  readonly items: readonly RepositoryItem[];
}

/** Lead from a course straight into its buildings in the virtual classroom. */
export function BuildingButtons({ items, opening, enterRoom }: BuildingButtonsProps) {
  const t = useTexts();
  if (!enterRoom) return null;
  // Just the button whose refId equals opening is busy. enterRoom gets the title of the item with
  // that id, or the building's name if none matches; the button itself shows the building's name
  // either way.
  return buildingsAmong(items).map(({ building, refId }) => {
    const name = t(building.name);
    const busy = opening === refId;
    return (
      <ActionButton
        key={building.key}
        type="button"
        title={t('courses.buildingHint', { building: name })}
        disabled={busy}
        aria-busy={busy}
        onClick={() => enterRoom(refId, items.find(({ id }) => id === refId)?.title ?? name)}
      >
        <BusyIcon busy={busy} icon={building.icon} />
        {t('courses.enterBuilding', { building: name })}
      </ActionButton>
    );
  });
}
