import { buildingKeyOf, type BuildingKey } from '../../../bridge/buildings';
import type { RepositoryItem } from '../../../bridge/courses';
import type { ClassBuildings } from '../../../bridge/workspace';
import type { TextKey } from '../../../texts';
import type { IconName } from '../../kit/icons';

/** A building of the virtual classroom, as the window shows it. */
export interface Building {
  readonly key: BuildingKey;
  readonly name: TextKey;
  readonly icon: IconName;
}

export const buildings: readonly Building[] = [
  { key: 'classroom', name: 'courses.buildings.classroom', icon: 'blackboard' },
  { key: 'tutor', name: 'courses.buildings.tutor', icon: 'mentoring' },
];

type Titled = Pick<RepositoryItem, 'type' | 'title'>;

export function buildingOf(item: Titled): Building | undefined {
  const key = buildingKeyOf(item);
  return buildings.find((building) => building.key === key);
}

/** Whether the item leads into the virtual classroom. */
export const isLearnSpace = (item: Titled): boolean => item.type === '3dspace' || buildingOf(item) !== undefined;

/** A building that can be entered. */
export interface RoomPlace {
  readonly building: Building;
  readonly refId: string;
}

/** The buildings that the items of a level name. */
export const buildingsAmong = (items: readonly RepositoryItem[]): readonly RoomPlace[] =>
  buildings.flatMap((building) => {
    const item = items.find((one) => /^\d+$/.test(one.id) && !one.locked && buildingOf(one) === building);
    return item ? [{ building, refId: item.id }] : [];
  });

/** Those of the open level, else those of the class. */
export const roomsOf = (items: readonly RepositoryItem[], ofClass: ClassBuildings): readonly RoomPlace[] => {
  const here = buildingsAmong(items);
  return buildings.flatMap((building) => {
    const refId = here.find((room) => room.building === building)?.refId ?? ofClass[building.key];
    return refId === undefined ? [] : [{ building, refId }];
  });
};
