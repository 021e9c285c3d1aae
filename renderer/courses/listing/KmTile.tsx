/*
 * Draws a small decorative block with a symbol and, for anything but a folder, the file extension
 * below it. The kind goes into data attributes that carry the tint, and the whole block is hidden
 * from screen readers.
 */
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import type { Tint } from '../../kit/look/tints';
import type { TileKind } from '../model/fileKind';
import { KmIcon, type KmIconName } from './KmIcon';
import styles from './KmTile.module.css';

/**
 * A kind without an entry gives undefined, and React then leaves data-tint out.
 */
const tints: Readonly<Partial<Record<TileKind, Tint>>> = {
  pdf: 'red',
  doc: 'blue',
  img: 'blue',
  ppt: 'amber',
  zip: 'slate',
  neutral: 'slate',
};

interface KmTileProps {
  readonly kind: TileKind;
  readonly glyph?: KmIconName | undefined;
  /** The symbol of a feature takes the glyph's place. */
  readonly icon?: IconName | undefined;
  /**
   * With an extension the glyph shrinks from 20 to 14; an icon stays at 20.
   */
  readonly ext?: string | undefined;
  readonly className?: string | undefined;
}

/** The coloured block that leads a folder or an item. */
export const KmTile = ({ kind, glyph = 'file', icon, ext, className }: KmTileProps) => (
  <span className={classWords(styles.tile, className)} data-tile={kind} data-tint={tints[kind]} aria-hidden>
    {icon ? <Icon name={icon} size={20} /> : <KmIcon name={glyph} size={kind === 'folder' || !ext ? 20 : 14} />}
    {kind !== 'folder' && ext && <small>{ext}</small>}
  </span>
);
