/*
 * Shows the mails of a folder under a heading with a count and a switch for favourites. Filtering
 * and grouping are done by the caller; MailList chooses between a message for an empty result and
 * MailRows, which draws the sections in parts. MailRows works from a deferred copy of words and
 * sections, and may begin a long list with its first rows only, so that typing and opening stay
 * quick.
 */
import { useDeferredValue, useMemo, type ReactNode, type RefObject } from 'react';
import type { MailSummary } from '../../../bridge/mail';
import { CountBadge } from '../../kit/CountBadge';
import { Icon } from '../../kit/Icon';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import type { MailGroup } from '../model/groups';
import { folderOf, type MailboxState } from '../model/mailboxState';
import styles from './MailList.module.css';
import { MailRow } from './MailRow';

interface MailListProps {
  readonly state: MailboxState;
  /** The words of the search. */
  readonly terms: readonly string[];
  readonly visible: readonly MailSummary[];
  /** The same by day; empty while someone searches. */
  readonly groups: readonly MailGroup[];
  /** By which it tells today from yesterday. */
  readonly now: Date;
  /** How many of the folder's mails are favourites. */
  readonly favourites: number;
  readonly isInbox: boolean;
  readonly headingRef: RefObject<HTMLHeadingElement | null>;
  readonly onOpen: (message: MailSummary, byKeyboard: boolean) => void;
  readonly onFavourites: (only: boolean) => void;
  readonly onClearSearch: () => void;
}

/** The mails of the folder on screen. */
export function MailList(props: MailListProps) {
  const { state, terms, visible, groups, now, favourites, isInbox, headingRef, onOpen, onFavourites, onClearSearch } =
    props;
  const t = useTexts();
  const { listing, favouritesOnly, query } = state;
  const all = listing?.messages.length ?? 0;
  // With a search or the favourites filter on, the badge reads like "3 / 120", otherwise just
  // "120".
  const isNarrowed = terms.length > 0 || favouritesOnly;

  /** For a button that goes with what it does: one reads on with the list. */
  const andGoOn = (act: () => void) => () => {
    // The focus moves first, because the action may take away the button together with its
    // message. The heading can receive it thanks to its tabIndex of -1.
    headingRef.current?.focus({ preventScroll: true });
    act();
  };

  const content = (): ReactNode => {
    // The order decides the message: an empty folder is called empty even during a search, and
    // with both a search and the favourites filter on, it is the search that is named and can be
    // cleared.
    if (all === 0) return <StateMessage icon="inbox" text={t(isInbox ? 'mail.empty' : 'mail.folderEmpty')} />;
    if (visible.length === 0 && favouritesOnly && terms.length === 0) {
      const showAll = { label: t('mail.favorite.showAll'), onClick: andGoOn(() => onFavourites(false)) };
      return <StateMessage icon="star" text={t('mail.favorite.none')} action={showAll} />;
    }
    if (visible.length === 0) {
      const clear = { label: t('mail.clearSearch'), onClick: andGoOn(onClearSearch) };
      return <StateMessage icon="search" text={t('mail.noMatch', { query: query.trim() })} action={clear} />;
    }
    return <MailRows state={state} terms={terms} visible={visible} groups={groups} now={now} onOpen={onOpen} />;
  };

  return (
    <section className={`mail-list-pane ${styles.pane ?? ''}`} aria-labelledby="mail-list-heading">
      <header className={styles.head}>
        <h2 id="mail-list-heading" ref={headingRef} tabIndex={-1}>
          {t('mail.messagesHeader')} <CountBadge>{isNarrowed ? `${visible.length} / ${all}` : all}</CountBadge>
        </h2>
        <div role="group" aria-label={t('mail.favorite.filter')} className={styles.filter}>
          <button type="button" aria-pressed={!favouritesOnly} onClick={() => onFavourites(false)}>
            {t('mail.favorite.all')}
          </button>
          <button type="button" aria-pressed={favouritesOnly} onClick={() => onFavourites(true)}>
            <Icon name="star" size={13} />
            {t('mail.favorite.only', { count: favourites })}
          </button>
        </div>
      </header>
      <div className={styles.rows}>{content()}</div>
    </section>
  );
}

/** Enough to fill any window. The rest of a long list follows when these are on screen. */
const firstRows = 40;
/** The browser leaves out the parts that cannot be seen. */
const partLength = 40;

/**
 * 95 messages give parts of 40, 40 and 15; an empty list gives none.
 */
function partsOf(messages: readonly MailSummary[]): readonly (readonly MailSummary[])[] {
  const parts: (readonly MailSummary[])[] = [];
  for (let at = 0; at < messages.length; at += partLength) parts.push(messages.slice(at, at + partLength));
  return parts;
}

type RowsProps = Pick<MailListProps, 'state' | 'terms' | 'visible' | 'groups' | 'now' | 'onOpen'>;

function MailRows({ state, terms, visible, groups, now, onOpen }: RowsProps) {
  const { selectedId, favourites } = state;
  // This is -1 when no mail is selected or the selected one is filtered out. From position 40 on,
  // the first render draws the whole list, since its beginning would leave out the selected row;
  // position 39 is still within it.
  const selectedAt = visible.findIndex(({ id }) => id === selectedId);
  // The deferral compares by identity, so a new object on each render would set off another
  // deferred render each time. Without groups, all visible mails form one section that has no
  // heading.
  const wanted = useMemo((): Rows => {
    const sections = groups.length > 0 ? groups : [{ id: undefined, label: undefined, messages: visible }];
    return { terms, sections };
  }, [terms, groups, visible]);
  // A long list follows what is typed a moment later, so that typing does not wait for it.
  const rows = useDeferredValue(wanted, selectedAt >= firstRows ? wanted : beginningOf(wanted));
  const type = folderOf(state)?.type;
  const namesRecipients = type === 'sent' || type === 'drafts';
  // At most one row is reachable: the selected one if it is visible, otherwise the first of the
  // list.
  const reachableId = selectedAt >= 0 ? selectedId : wanted.sections[0]?.messages[0]?.id;

  return rows.sections.map(({ id, label, messages }) => (
    <section key={id ?? ''} className={styles.group}>
      {label !== undefined && <h3 id={id}>{label}</h3>}
      {partsOf(messages).map((part, at) => (
        <div key={at} className={styles.part}>
          {part.map((message) => (
            <MailRow
              key={message.id}
              message={message}
              terms={rows.terms}
              now={now}
              selected={message.id === selectedId}
              favorite={favourites.has(message.id)}
              reachable={message.id === reachableId}
              describedBy={id}
              namesRecipients={namesRecipients}
              onOpen={onOpen}
            />
          ))}
        </div>
      ))}
    </section>
  ));
}

/**
 * Words and sections are deferred as one value, so the words marked in the rows are those that
 * belong to the same list.
 */
interface Rows {
  readonly terms: readonly string[];
  readonly sections: readonly Section[];
}

interface Section {
  readonly id: string | undefined;
  readonly label: string | undefined;
  readonly messages: readonly MailSummary[];
}

function beginningOf({ terms, sections }: Rows): Rows {
  // Sections of 25, 10 and 30 mails keep 25, 10 and 5. Those after them get nothing and are
  // dropped, so no heading stands without mails.
  let left = firstRows;
  const first = sections.flatMap((section) => {
    const messages = section.messages.slice(0, left);
    left -= messages.length;
    return messages.length > 0 ? [{ ...section, messages }] : [];
  });
  return { terms, sections: first };
}
