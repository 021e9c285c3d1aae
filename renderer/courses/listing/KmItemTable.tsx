import { memo, useDeferredValue, useMemo, type CSSProperties, type KeyboardEvent, type MouseEvent } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import { inParts } from '../../kit/inParts';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import type { ItemRow } from '../model/itemRow';
import styles from './KmItemTable.module.css';
import { KmTile } from './KmTile';
import { NewTag } from './NewTag';

/** Where a key leads in a list of so many rows; null when it does not move. */
export function nextRow(key: string, current: number, count: number, grid: boolean): number | null {
  if (key === 'ArrowDown' || (grid && key === 'ArrowRight')) return Math.min(current + 1, count - 1);
  if (key === 'ArrowUp' || (grid && key === 'ArrowLeft')) return Math.max(current - 1, 0);
  if (key === 'Home') return 0;
  return key === 'End' ? count - 1 : null;
}

/** A cut name tells its whole text to a pointer. */
function tellWhole({ target }: MouseEvent): void {
  const name = target instanceof HTMLElement ? target.closest<HTMLElement>('[data-name]') : null;
  if (name) name.title = name.scrollWidth > name.clientWidth ? name.textContent : '';
}

/** What stands under the name where there are no columns. */
const factsOf = ({ item, typeLabel, size }: ItemRow): string =>
  [typeLabel, item.type === 'file' ? size : item.description].filter(Boolean).join(' · ');

interface RowProps {
  readonly row: ItemRow;
  readonly selected: boolean;
  /** The one row that Tab reaches. */
  readonly reachable: boolean;
}

// A list may have thousands of rows, of which a choice changes two.
const Row = memo(function Row({ row, selected, reachable }: RowProps) {
  const t = useTexts();
  const { item, tile, glyph, icon, ext, typeLabel, changed, size, isNew, busy } = row;
  return (
    <button
      type="button"
      role="option"
      aria-selected={selected}
      aria-busy={busy || undefined}
      className={styles.row}
      data-row-id={item.id}
      title={item.locked && t('courses.km.locked')}
      tabIndex={reachable ? 0 : -1}
    >
      <KmTile kind={tile} glyph={glyph} icon={icon} ext={ext} />
      <span className={styles.text}>
        <span className={styles.name}>
          <span data-name>{item.title}</span>
          {item.locked && <Icon name="lock" size={12} />}
          {isNew && <NewTag />}
          {busy && <Spinner />}
        </span>
        <span className={styles.facts}>{factsOf(row)}</span>
      </span>
      <span className={styles.column}>{typeLabel}</span>
      <span className={styles.column}>{changed}</span>
      <span className={styles.size}>{size}</span>
    </button>
  );
});

/** Enough to fill any window. The rest of a long list follows when what can be seen is there. */
const rowsInPart = 60;

type PartStyle = CSSProperties & { readonly '--rows': number };

interface PartProps {
  readonly rows: readonly ItemRow[];
  /** While it is missing, its room is kept. */
  readonly drawn: boolean;
  /** Positions in this part; -1 when the row is in another one. */
  readonly selected: number;
  readonly reachable: number;
}

/** Some rows that the browser can leave out together while they are not on screen: to look at each one takes long. */
const Part = memo(function Part({ rows, drawn, selected, reachable }: PartProps) {
  const style: PartStyle = { '--rows': rows.length };
  return (
    <div role="presentation" className={styles.part} style={style}>
      {drawn &&
        rows.map((row, at) => (
          <Row key={row.item.id} row={row} selected={at === selected} reachable={at === reachable} />
        ))}
    </div>
  );
});

/** Whether a part may be on screen in a page that is scrolled so far. Rows are 44 px high, or 52 without columns. */
const isNear = (part: number, scrolledTo: number): boolean =>
  part >= Math.floor(scrolledTo / (rowsInPart * 52)) - 1 && part <= scrolledTo / (rowsInPart * 44);

/** Where a row of the whole list stands in one of its parts; -1 when it is in another one. */
const positionIn = (part: number, row: number): number =>
  Math.floor(row / rowsInPart) === part ? row % rowsInPart : -1;

interface KmItemTableProps {
  readonly label: string;
  readonly rows: readonly ItemRow[];
  readonly selectedId?: string | undefined;
  /** Cards side by side instead of rows. */
  readonly grid?: boolean | undefined;
  /** How far down the page is scrolled when the list appears, in pixels. */
  readonly scrolledTo?: number | undefined;
  readonly onSelect: (item: RepositoryItem, byPointer: boolean) => void;
  readonly onActivate: (item: RepositoryItem) => void;
}

/** Files and other items to choose from. */
export function KmItemTable(props: KmItemTableProps) {
  const { label, rows, selectedId, grid = false, scrolledTo = 0, onSelect, onActivate } = props;
  const t = useTexts();
  // Links and tests have neither a date nor a size.
  const columns = !grid && rows.some(({ item }) => item.type === 'file');
  const selected = rows.findIndex(({ item }) => item.id === selectedId);
  const reachable = Math.max(selected, 0);
  // How high cards are is not known before they are drawn.
  const complete = useDeferredValue(true, grid && (scrolledTo > 0 || selected >= rowsInPart));
  const parts = useMemo(() => inParts(rows, rowsInPart), [rows]);
  const rowOfEvent = ({ target }: { readonly target: EventTarget }): number => {
    const id = target instanceof Element ? target.closest<HTMLElement>('[data-row-id]')?.dataset.rowId : undefined;
    return rows.findIndex(({ item }) => item.id === id);
  };

  const clicked = (event: MouseEvent) => {
    const row = rows[rowOfEvent(event)];
    if (row) onSelect(row.item, true);
  };
  const typed = (event: KeyboardEvent<HTMLElement>) => {
    if (event.altKey || event.ctrlKey || event.metaKey) return;
    const focused = rowOfEvent(event);
    const row = rows[focused];
    if (row && event.key === 'Enter') {
      event.preventDefault();
      // A key that is still held has opened the folder that this lies in.
      if (!row.disabled && !event.repeat) onActivate(row.item);
      return;
    }
    // After a click that opened the folder the list itself has the focus.
    const next = nextRow(event.key, row ? focused : selected, rows.length, grid);
    const target = next === null ? undefined : rows[next];
    if (!target) return;
    event.preventDefault();
    onSelect(target.item, false);
    event.currentTarget.querySelector<HTMLElement>(`[data-row-id="${CSS.escape(target.item.id)}"]`)?.focus();
  };

  return (
    <div
      className={classWords('km-file-table', grid ? styles.cards : styles.table, columns && styles.columns)}
      role="listbox"
      aria-label={label}
      tabIndex={-1}
      onClick={clicked}
      onKeyDown={typed}
      onMouseOver={tellWhole}
    >
      {columns && (
        <div className={styles.head} aria-hidden>
          <span />
          <span>{t('courses.km.colName')}</span>
          <span className={styles.column}>{t('courses.km.colType')}</span>
          <span className={styles.column}>{t('courses.km.colChanged')}</span>
          <span className={styles.size}>{t('courses.km.colSize')}</span>
        </div>
      )}
      {parts.map((part, at) => (
        <Part
          key={at}
          rows={part}
          drawn={complete || isNear(at, scrolledTo) || positionIn(at, reachable) >= 0}
          selected={positionIn(at, selected)}
          reachable={positionIn(at, reachable)}
        />
      ))}
    </div>
  );
}
