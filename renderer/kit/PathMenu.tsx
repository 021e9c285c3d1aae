/*
 * Shows the last shown entry of a path on a button and, when more than one entry is shown, opens a
 * menu of them. The menu is open only while the path stored in the state equals the current one,
 * so a new path closes it without an effect. A click or an arrow key stores that path, the menu's
 * ref callback then places it and moves the focus in, and choosing an entry gives the focus back
 * before the entry acts.
 */
import { useRef, useState, type CSSProperties, type KeyboardEvent } from 'react';
import { ActionButton } from './ActionButton';
import { Icon } from './Icon';
import { moveMenuFocus } from './page/menuFocus';
import { shownPath, type PathEntry } from './path';
import './PathMenu.css';
import { useTexts } from './texts/texts';
import { usePopoverDismiss } from './page/usePopoverDismiss';

const margin = 12;
const items = '[role="menuitem"]:not(:disabled)';

type Depth = CSSProperties & { readonly '--depth': number };

interface PathMenuProps {
  readonly path: readonly PathEntry[];
  readonly locked?: boolean | undefined;
}

/** The name of the place that is shown, with a menu of the way to it. */
export function PathMenu({ path, locked = false }: PathMenuProps) {
  const t = useTexts();
  const anchor = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  // The menu belongs to one path: any change of the path closes it.
  const [opened, setOpened] = useState<{ readonly path: string; readonly at: 'first' | 'last' } | null>(null);

  const entries = shownPath(path);
  const current = entries.at(-1);
  // Entries "a" and "b" give "a/b". A string compares by content, so a new array with the same
  // keys leaves the menu open.
  const keys = path.map((entry) => entry.key).join('/');
  const exists = entries.length > 1;
  const usable = exists && !locked;
  const open = usable && opened?.path === keys;
  const close = () => setOpened(null);
  usePopoverDismiss(open, close, anchor, trigger);

  // React calls a ref callback again whenever a render brings a new function. The check for focus
  // already inside keeps such a call from throwing the reader back to the first entry.
  const show = (menu: HTMLElement | null) => {
    if (!menu || menu.contains(document.activeElement)) return;
    // In a window 800 wide the limit is 788. A menu ending at 820.4 is 32.4 too far and moves by
    // -33px, rounded up so that no fraction stays outside.
    const missing = menu.getBoundingClientRect().right - (window.innerWidth - margin);
    if (missing > 0) menu.style.insetInlineStart = `${-Math.ceil(missing)}px`;
    const choices = [...menu.querySelectorAll<HTMLElement>(items)];
    // Disabled entries are not among the choices, so "last" means the last one that can be
    // pressed. With no choices the focus stays where it is.
    choices.at(opened?.at === 'last' ? -1 : 0)?.focus();
  };

  const triggerKey = (event: KeyboardEvent) => {
    if (!usable || (event.key !== 'ArrowDown' && event.key !== 'ArrowUp')) return;
    event.preventDefault();
    setOpened({ path: keys, at: event.key === 'ArrowDown' ? 'first' : 'last' });
  };

  const choose = (entry: PathEntry) => {
    close();
    // The pressed entry vanishes with the menu and would take the focus with it. The trigger gets
    // it before onSelect runs, so that onSelect can still move it elsewhere.
    trigger.current?.focus();
    entry.onSelect?.();
  };

  if (!current) return null;
  return (
    <div className="path-menu" ref={anchor}>
      <ActionButton
        type="button"
        ref={trigger}
        className="ghost path-trigger"
        title={exists ? t('nav.showPath') : undefined}
        tabIndex={exists ? undefined : -1}
        aria-disabled={!usable}
        aria-haspopup={exists ? 'menu' : undefined}
        aria-expanded={exists ? open : undefined}
        // A double click opens it, too.
        onClick={({ detail }) => detail < 2 && setOpened(usable && !open ? { path: keys, at: 'first' } : null)}
        onKeyDown={triggerKey}
      >
        <Icon name={current.icon} />
        <span className="path-title">{current.label}</span>
        {exists && <Icon name="chevronDown" />}
      </ActionButton>
      {open && (
        <div
          role="menu"
          aria-label={t('nav.location')}
          className="path-entries"
          ref={show}
          onKeyDown={(event) => moveMenuFocus(event, event.currentTarget, items)}
        >
          {entries.map((entry, depth) => {
            // Compared by identity, not by key: the entry must be the same object as the last one
            // in path.
            const here = entry === path.at(-1);
            const indent: Depth = { '--depth': depth };
            return (
              <button
                key={entry.key}
                type="button"
                role="menuitem"
                style={indent}
                aria-current={here ? 'page' : undefined}
                disabled={here || !entry.onSelect}
                onClick={() => choose(entry)}
              >
                <Icon name={entry.icon} />
                <span>{entry.label}</span>
              </button>
            );
          })}
        </div>
      )}
    </div>
  );
}
