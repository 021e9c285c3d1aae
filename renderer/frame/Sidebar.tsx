/*
 * Lays out the rows that lead to the areas: Today on top, two labelled groups, and the settings at
 * the end. It decides which row is current and which callback a click reaches, and leaves the look
 * of a row to `SidebarRow`. What is open, new or available comes in through the props, so nothing
 * is remembered here.
 */
import type { Area } from '../../bridge/navigation';
import { DesignBrand } from '../kit/DesignBrand';
import { useTexts } from '../kit/texts';
import type { TextKey } from '../../texts';
import type { Destination } from './search';
import './Sidebar.css';
import { SidebarRow } from './SidebarRow';
import type { Hint } from './statusHints';

interface SidebarProps {
  readonly current: Area;
  /** Today shows the class's page. */
  readonly classOpen: boolean;
  readonly classAvailable: boolean;
  readonly hints: Partial<Readonly<Record<Destination, Hint | null>>>;
  readonly mailUnread: number;
  readonly onChoose: (area: Area) => void;
  readonly onOpenClass: () => void;
}

/**
 * Rows appear in this order. Each id ties a group to its heading for screen readers, so it has to
 * be unique in the window.
 */
const groups: readonly { readonly id: string; readonly label: TextKey; readonly rows: readonly Destination[] }[] = [
  {
    id: 'sidebar-training',
    label: 'nav.groupTraining',
    rows: ['courses', 'learn', 'exams', 'berichtsheft', 'lernzeitkonto'],
  },
  { id: 'sidebar-exchange', label: 'nav.groupExchange', rows: ['mail', 'class', 'chatgpt', 'techchat'] },
];

/** The way to every area, with what is new there. */
export function Sidebar({
  current,
  classOpen,
  classAvailable,
  hints,
  mailUnread,
  onChoose,
  onOpenClass,
}: SidebarProps) {
  const t = useTexts();
  const inRail = false;
  // The class's page is a part of Today and no area of its own. With `current` 'today' and
  // `classOpen`, the class row is marked instead of Today; in mail, `classOpen` has no effect.
  const shown: Destination = current === 'today' && classOpen ? 'class' : current;
  // Also handed directly to `map` below; the index and list that `map` adds are ignored.
  const row = (row: Destination) => (
    <SidebarRow
      key={row}
      row={row}
      current={row === shown}
      hint={hints[row]}
      unread={row === 'mail' ? mailUnread : 0}
      disabled={row === 'class' && !classAvailable}
      inRail={inRail}
      onClick={() => {
        // Once 'class' is ruled out, the type of `row` is narrowed to what `onChoose` accepts.
        if (row === 'class') onOpenClass();
        else onChoose(row);
      }}
    />
  );
  return (
    <aside className="sidebar">
      <div className="sidebar-head">
        <DesignBrand />
      </div>
      <nav aria-label={t('nav.ariaAreas')}>
        {row('today')}
        {groups.map(({ id, label, rows }) => (
          <div key={id} className="sidebar-group" role="group" aria-labelledby={id}>
            <h2 id={id}>{t(label)}</h2>
            {rows.map(row)}
          </div>
        ))}
        <div className="sidebar-end">{row('settings')}</div>
      </nav>
    </aside>
  );
}
