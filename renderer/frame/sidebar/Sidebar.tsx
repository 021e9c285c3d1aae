/*
 * Draws the ways to all areas and looks after the focus while they lie in a drawer. In a narrow
 * window the drawer decides whether the sidebar is folded, in a wide one the chosen appearance;
 * both end in one flag that shapes head, rows and course name. Each row shares one click handler,
 * which reports the choice to the parent and closes the drawer. The mark on the current row
 * follows only when the parent passes a new area down.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Area } from '../../../bridge/navigation';
import type { TextKey } from '../../../texts';
import { DesignBrand } from '../../kit/DesignBrand';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import { SaidOnce } from '../../kit/SaidOnce';
import { useAppearance } from '../../kit/look/useAppearance';
import { areaRows, type Destination } from '../../workspace/areaRows';
import './Sidebar.css';
import { SidebarRow } from './SidebarRow';
import type { Hint, NavStatus } from './statusHints';
import type { Drawer } from './useDrawer';

interface SidebarProps {
  readonly current: Area;
  /** Today shows the class's page. */
  readonly classOpen: boolean;
  readonly classAvailable: boolean;
  readonly status: NavStatus;
  readonly mailUnread: number;
  /** The class's name; null until it is known. */
  readonly course: string | null;
  readonly courseTitle: string | null;
  readonly drawer: Drawer;
  readonly onChoose: (area: Area) => void;
  readonly onOpenClass: () => void;
}

/**
 * Today and the settings stand outside the groups and are drawn on their own. Each id ties a group
 * to its heading, so it must be unique in the document.
 */
const groups: readonly { readonly id: string; readonly label: TextKey; readonly rows: readonly Destination[] }[] = [
  {
    id: 'sidebar-training',
    label: 'nav.groupTraining',
    rows: ['courses', 'learn', 'exams', 'berichtsheft', 'lernzeitkonto'],
  },
  { id: 'sidebar-exchange', label: 'nav.groupExchange', rows: ['mail', 'class', 'chatgpt', 'techchat'] },
];

/** The ways to all areas: a column, a rail of symbols, or in a narrow window a drawer. */
export function Sidebar({
  current,
  classOpen,
  classAvailable,
  status,
  mailUnread,
  course,
  courseTitle,
  drawer,
  onChoose,
  onOpenClass,
}: SidebarProps) {
  const t = useTexts();
  const { sidebar, chooseSidebar } = useAppearance();
  const toggle = useRef<HTMLButtonElement>(null);
  const rows = useRef<HTMLElement>(null);
  // A closed drawer is drawn as the rail, whatever was chosen for wide windows.
  const inRail = drawer.narrow ? !drawer.open : sidebar === 'collapsed';
  // Widened so that any row can be looked up; one without a hint of its own gives undefined, which
  // becomes null.
  const hints: Partial<Readonly<Record<Destination, Hint | null>>> = status;
  // While the class's page is open the area is still Today, but the class row is the one to mark.
  const shown: Destination = current === 'today' && classOpen ? 'class' : current;

  // An effect event sees the latest props, so the listener need not be added again on each render.
  const typed = useEffectEvent((event: KeyboardEvent) => {
    // An Escape that something else has already dealt with leaves the drawer open.
    if (event.key !== 'Escape' || event.defaultPrevented) return;
    drawer.setOpen(false);
    // Runs before the drawer is drawn closed, so the check in closed finds the focus on the button
    // and leaves it there.
    toggle.current?.focus();
  });
  const closed = useEffectEvent(() => {
    // The drawer's rows went, and the one that was chosen took the focus along.
    if (document.activeElement === document.body) rows.current?.querySelector<HTMLElement>('[aria-current]')?.focus();
  });
  useEffect(() => {
    if (!drawer.open) return;
    // Here current is the element of the marked row, not the area from the props. If no row is
    // marked, the first enabled one takes the focus.
    const [current, first] = ['[aria-current]', ':enabled'].map((row) => rows.current?.querySelector<HTMLElement>(row));
    (current ?? first)?.focus();
    const onKey = (event: KeyboardEvent) => typed(event);
    document.addEventListener('keydown', onKey);
    return () => {
      document.removeEventListener('keydown', onKey);
      // Cleanup runs once the drawer has closed and the rail's rows are in place, so there is a
      // row to focus.
      closed();
    };
  }, [drawer.open]);

  /** The row that was pressed last: it keeps the focus, and says nothing when its area comes. */
  const [chosen, setChosen] = useState<Destination | null>(null);

  const row = (name: Destination) => (
    <SidebarRow
      key={name}
      row={name}
      current={name === shown}
      hint={hints[name] ?? null}
      unread={name === 'mail' ? mailUnread : 0}
      closed={name === 'class' && !classAvailable ? t('settings.displayNameUnavailable') : null}
      inRail={inRail}
      onClick={() => {
        // Pressing alone announces nothing: the label is said once the chosen row is also the one
        // shown, so a press that leads nowhere stays silent.
        setChosen(name);
        if (name === 'class') onOpenClass();
        else onChoose(name);
        drawer.setOpen(false);
      }}
    />
  );

  const toOpen = drawer.narrow ? 'sidebar.openDrawer' : 'sidebar.expand';
  const toClose = drawer.narrow ? 'sidebar.closeDrawer' : 'sidebar.collapse';
  return (
    <aside className="sidebar" data-fold={inRail ? 'rail' : drawer.open ? 'drawer' : 'column'}>
      <div className="sidebar-head">
        <DesignBrand compact={inRail} revealOnHover keptAtFirst />
        <IconButton
          ref={toggle}
          icon={inRail ? 'sidebarExpand' : 'sidebarCollapse'}
          label={t(inRail ? toOpen : toClose)}
          aria-expanded={!inRail}
          onClick={() => {
            // In a narrow window the rail means closed, so passing the flag on flips the drawer:
            // true opens it, false closes it.
            if (drawer.narrow) drawer.setOpen(inRail);
            else chooseSidebar(inRail ? 'expanded' : 'collapsed');
          }}
        />
      </div>
      <nav ref={rows} aria-label={t('nav.ariaAreas')}>
        <div className="sidebar-areas">
          {row('today')}
          {groups.map(({ id, label, rows: members }) => (
            <div key={id} className="sidebar-group" role="group" aria-labelledby={id}>
              <h2 id={id}>{t(label)}</h2>
              {members.map(row)}
            </div>
          ))}
        </div>
        {row('settings')}
      </nav>
      <SaidOnce sentence={chosen === shown ? t(areaRows[shown].label) : null} />
      {course !== null && !inRail && (
        <p className="course-chip" title={[course, courseTitle].filter(Boolean).join(' · ')}>
          <span>{t('sidebar.course')}</span>
          <b>{course}</b>
        </p>
      )}
    </aside>
  );
}
