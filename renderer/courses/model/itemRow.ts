import type { RepositoryItem } from '../../../bridge/courses';
import type { Translate } from '../../../texts';
import type { IconName } from '../../kit/icons';
import type { KmIconName } from '../listing/KmIcon';
import { fileExtension, fileKindOf, type TileKind } from './fileKind';
import { isClosed, lookOf } from './objects';

/** What a list and the details show of an item. */
export interface ItemRow {
  readonly item: RepositoryItem;
  readonly tile: TileKind;
  readonly glyph?: KmIconName;
  readonly icon?: IconName;
  readonly ext?: string | undefined;
  readonly typeLabel: string;
  readonly changed: string;
  readonly size: string;
  readonly isNew: boolean;
  readonly busy: boolean;
  readonly disabled: boolean;
}

interface Marks {
  readonly isNew?: boolean;
  readonly busy?: boolean;
}

const unknown = '—';

export function rowOf(item: RepositoryItem, { isNew = false, busy = false }: Marks, t: Translate): ItemRow {
  const marks = { isNew, busy, disabled: isClosed(item) };
  if (item.type !== 'file') {
    const { icon, label } = lookOf(item);
    return { item, ...marks, tile: 'neutral', icon, typeLabel: t(label), changed: unknown, size: unknown };
  }
  const extension = fileExtension(item);
  const { tile, glyph, type, ext } = fileKindOf(extension);
  return {
    item,
    ...marks,
    tile,
    glyph,
    ext,
    typeLabel: type === 'file' && extension ? extension.toUpperCase() : t(`courses.km.types.${type}`),
    changed: item.updatedAt ?? unknown,
    size: item.fileSizeHuman ?? unknown,
  };
}
