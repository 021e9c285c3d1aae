import { useLayoutEffect, useRef } from 'react';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import styles from './QuestionGrid.module.css';

export interface QuestionTile {
  readonly position: number;
  /** What the tile says, in words. */
  readonly label: string;
  /** Without one the question is open. */
  readonly mark: IconName | null;
  /** How the answer was judged, once it is. */
  readonly verdict?: string;
  readonly current: boolean;
  readonly disabled: boolean;
}

interface QuestionGridProps {
  readonly tiles: readonly QuestionTile[];
  readonly onSelect: (position: number) => void;
}

/** All questions by their numbers. However many there are, the one on screen is in sight. */
export function QuestionGrid({ tiles, onSelect }: QuestionGridProps) {
  const grid = useRef<HTMLOListElement>(null);
  const place = tiles.findIndex(({ current }) => current);
  useLayoutEffect(() => {
    grid.current?.children[place]?.scrollIntoView({ block: 'nearest' });
  }, [place]);
  return (
    <ol ref={grid} className={styles.grid}>
      {tiles.map((tile) => (
        <li key={tile.position}>
          <Tile tile={tile} onSelect={() => onSelect(tile.position)} />
        </li>
      ))}
    </ol>
  );
}

interface TileProps {
  readonly tile: QuestionTile;
  readonly onSelect: () => void;
}

function Tile({ tile: { position, label, mark, verdict, current, disabled }, onSelect }: TileProps) {
  return (
    <button
      ref={useKeptFocus(disabled)}
      type="button"
      className={styles.tile}
      data-verdict={verdict}
      aria-current={current ? 'step' : undefined}
      aria-label={label}
      title={label}
      disabled={disabled}
      onClick={onSelect}
    >
      {position}
      <QuestionMark mark={mark} />
    </button>
  );
}

/** How a question stands, as its tile shows it. */
export const QuestionMark = ({ mark }: Pick<QuestionTile, 'mark'>) =>
  mark ? <Icon name={mark} size={12} /> : <span className={styles.open} aria-hidden />;
