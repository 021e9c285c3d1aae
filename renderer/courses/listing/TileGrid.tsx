import { useRef, useState, type KeyboardEvent } from 'react';
import { KmFolderTile, type KmFolderTileProps } from './KmFolderTile';
import styles from './TileGrid.module.css';

/** Where a key leads in a grid of so many tiles; null when it does not move. */
export function nextTile(key: string, current: number, count: number, columns: number): number | null {
  const last = count - 1;
  switch (key) {
    case 'ArrowRight':
      return Math.min(current + 1, last);
    case 'ArrowLeft':
      return Math.max(current - 1, 0);
    case 'ArrowDown':
      return Math.min(current + columns, last);
    case 'ArrowUp':
      return Math.max(current - columns, 0);
    case 'Home':
      return 0;
    case 'End':
      return last;
    default:
      return null;
  }
}

export type FolderTile = Omit<KmFolderTileProps, 'tabIndex'>;

interface TileGridProps {
  readonly label: string;
  /** Names the folder whose tiles these are. */
  readonly folderKey: string;
  readonly tiles: readonly FolderTile[];
}

/** Folders side by side. Tab reaches one of them, the arrow keys the others. */
export function TileGrid({ label, folderKey, tiles }: TileGridProps) {
  const grid = useRef<HTMLDivElement>(null);
  const [last, setLast] = useState({ folderKey, id: '' });
  const reachable = tiles.filter(({ disabled }) => !disabled);
  const entry = reachable.find(({ folderId }) => last.folderKey === folderKey && folderId === last.id) ?? reachable[0];

  const typed = (event: KeyboardEvent<HTMLElement>) => {
    if (event.altKey || event.ctrlKey || event.metaKey) return;
    // A key that is still held has opened the folder that these lie in.
    if (event.key === 'Enter' && event.repeat) event.preventDefault();
    const buttons = [...(grid.current?.querySelectorAll<HTMLButtonElement>('[data-folder-id]:enabled') ?? [])];
    const current = buttons.findIndex((one) => one === document.activeElement);
    const top = buttons[0]?.offsetTop;
    const columns = buttons.filter(({ offsetTop }) => offsetTop === top).length;
    // After a click that opened the folder the grid itself has the focus, and the first key only shows where one is.
    const next =
      current < 0 && event.key.startsWith('Arrow') ? 0 : nextTile(event.key, current, buttons.length, columns);
    if (next === null) return;
    event.preventDefault();
    buttons[next]?.focus();
  };

  return (
    <div
      ref={grid}
      className={styles.grid}
      role="listbox"
      aria-label={label}
      tabIndex={-1}
      onKeyDown={typed}
      onFocus={({ target }) => setLast({ folderKey, id: target.dataset.folderId ?? '' })}
    >
      {tiles.map((tile) => (
        <KmFolderTile key={tile.folderId || tile.title} {...tile} tabIndex={tile === entry ? 0 : -1} />
      ))}
    </div>
  );
}
