/*
 * Shows a bell with the unread count and, while open, a menu of the news. Bell and menu each read
 * the list through useNotificationList. Choosing an item goes back up to the bell, which marks it
 * read, closes the menu and passes the item on to the caller. The focus is led by hand throughout,
 * since the elements that hold it disappear on the way.
 */
import { useRef, useState } from 'react';
import type { Area } from '../../../bridge/navigation';
import { newsWords } from '../../../bridge/news';
import { Badge } from '../../kit/Badge';
import { CountBadge } from '../../kit/CountBadge';
import { badgeCount } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { moveMenuFocus } from '../../kit/page/menuFocus';
import { notificationTime } from '../../kit/texts/notificationTime';
import { useTexts } from '../../kit/texts/texts';
import { useMinuteClock } from '../../kit/page/useMinuteClock';
import { usePopoverDismiss } from '../../kit/page/usePopoverDismiss';
import type { NotificationItem } from '../../workspace/notificationList';
import { useNotificationList } from '../../workspace/useNotificationList';
import { newsLooks } from './newsLooks';
import './NotificationBell.css';

/**
 * The least distance, in pixels, between the menu and the left edge of the window.
 */
const margin = 12;

interface NotificationBellProps {
  /** The area on screen: the menu goes when another one comes. */
  readonly area: Area;
  /**
   * Called last, when the item is already marked read and the menu is closing.
   */
  readonly onOpen: (item: NotificationItem) => void;
}

/** The news since the sign-in, also those whose notification on the desktop was missed. */
export function NotificationBell({ area, onOpen }: NotificationBellProps) {
  const t = useTexts();
  const { items, unreadCount, markRead } = useNotificationList();
  // Holds the area the menu was opened on instead of a plain yes or no, so whether it is open
  // follows from comparing it with the area on screen.
  const [openOn, setOpenOn] = useState<Area | null>(null);
  const open = openOn === area;
  const close = () => setOpenOn(null);
  const anchor = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  usePopoverDismiss(open, close, anchor, trigger);

  return (
    <div ref={anchor} className="bell">
      <IconButton
        ref={trigger}
        icon="bell"
        label={unreadCount > 0 ? t('notifications.bellUnread', { count: unreadCount }) : t('notifications.title')}
        title={t('notifications.title')}
        aria-haspopup={roleFor(items)}
        aria-expanded={open}
        // A double click opens it, too.
        onClick={({ detail }) => detail < 2 && setOpenOn(open ? null : area)}
      />
      {unreadCount > 0 && <CountBadge>{badgeCount(unreadCount)}</CountBadge>}
      {open && (
        <NotificationMenu
          onChoose={(item) => {
            markRead(item.id);
            close();
            // The chosen item goes with the menu, so the bell takes the focus. This comes before
            // onOpen, which may then move the focus on without having it taken back.
            trigger.current?.focus();
            onOpen(item);
          }}
        />
      )}
    </div>
  );
}

/** A menu holds something to choose. */
const roleFor = (items: readonly NotificationItem[]) => (items.length > 0 ? 'menu' : 'dialog');

/** Comes up inside the window, with the focus on the newest. */
function comeUp(menu: HTMLElement | null): void {
  // React passes null when the menu goes. The function stands outside the component so that it
  // stays the same one between renders; a new one each time would run again with every tick of the
  // clock and pull the focus back to the first item.
  if (!menu) return;
  // A menu starting at -20 lacks 12 + 20 = 32 pixels and moves right by 32. One starting at 40
  // gives -28 and stays where it is.
  const missing = margin - menu.getBoundingClientRect().left;
  if (missing > 0) menu.style.translate = `${Math.ceil(missing)}px`;
  // The button that marks all as read lacks this class, so it is passed over although it comes
  // first. With no news the menu itself takes the focus, which its tabIndex of -1 allows.
  (menu.querySelector<HTMLElement>('.bell-item') ?? menu).focus();
}

function NotificationMenu({ onChoose }: { readonly onChoose: (item: NotificationItem) => void }) {
  const t = useTexts();
  const { items, unreadCount, markAllRead } = useNotificationList();
  // One moment for all rows, so that their times are told against the same clock and move on
  // together.
  const now = useMinuteClock();
  const title = t('notifications.title');
  return (
    <div
      ref={comeUp}
      className="bell-menu"
      role={roleFor(items)}
      tabIndex={-1}
      aria-label={title}
      onKeyDown={(event) => moveMenuFocus(event, event.currentTarget, '[role="menuitem"]')}
    >
      <div className="bell-head">
        <strong>{title}</strong>
        {unreadCount > 0 && (
          <button
            type="button"
            role="menuitem"
            onClick={(event) => {
              // The button goes, and the focus would go with it.
              event.currentTarget.closest<HTMLElement>('[role="menu"]')?.focus();
              markAllRead();
            }}
          >
            {t('notifications.markAllRead')}
          </button>
        )}
      </div>
      {items.length === 0 && (
        <div className="bell-empty">
          <Icon name="bell" size={28} />
          <strong>{t('notifications.empty')}</strong>
          <p>{t('notifications.emptyHint')}</p>
        </div>
      )}
      {items.map((item) => (
        <button key={item.id} type="button" role="menuitem" className="bell-item" onClick={() => onChoose(item)}>
          <NewsRow item={item} now={now} />
        </button>
      ))}
    </div>
  );
}

/**
 * Tells that an item is unread twice, as a word before the title and as a dot, and both go once it
 * is read.
 */
function NewsRow({ item, now }: { readonly item: NotificationItem; readonly now: Date }) {
  const t = useTexts();
  const { title, body } = newsWords(item, t);
  return (
    <>
      <Badge {...newsLooks[item.kind]} />
      <span className="bell-text">
        <b>
          {!item.read && <span className="bell-unread">{`${t('notifications.unread')}: `}</span>}
          {title}
        </b>
        <span>{body}</span>
        <time dateTime={new Date(item.timestamp).toISOString()}>{notificationTime(item.timestamp, now, t)}</time>
      </span>
      {!item.read && <i className="bell-dot" />}
    </>
  );
}
