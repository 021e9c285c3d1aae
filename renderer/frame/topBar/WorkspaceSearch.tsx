/*
 * Opens a dialog in which a person types part of an area's name and picks the area to go to. The
 * trigger button or the window-wide shortcut opens it, and the list is worked out anew from the
 * query on each render. A choice does not call onChoose directly: it closes the dialog with the
 * destination as its result, and the close handler passes it on. So choosing, dismissing and
 * moving the focus all end in one place.
 */
import { useEffect, useEffectEvent, useId, useRef, useState, type KeyboardEvent, type SubmitEvent } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { isDialogOpen } from '../../kit/page/dialogs';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { nextMenuIndex } from '../../kit/page/menuFocus';
import { Modal } from '../../kit/Modal';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import { areaRows, type Destination } from '../../workspace/areaRows';
import { findDestinations, opensSearch } from './search';
import styles from './WorkspaceSearch.module.css';

interface WorkspaceSearchProps {
  readonly classAvailable: boolean;
  readonly onChoose: (destination: Destination) => void;
}

/** Leads to any area by its name. */
export function WorkspaceSearch({ classAvailable, onChoose }: WorkspaceSearchProps) {
  const t = useTexts();
  const heading = useId();
  const trigger = useRef<HTMLButtonElement>(null);
  const dialog = useRef<HTMLDialogElement>(null);
  const [open, setOpen] = useState(false);
  const [query, setQuery] = useState('');
  const found = findDestinations(query, t);
  // Only 'class' can be unavailable. It stays in the list as a disabled row.
  const enabled = (destination: Destination) => destination !== 'class' || classAvailable;

  const pressed = useEffectEvent((event: globalThis.KeyboardEvent) => {
    // With a dialog already open the key keeps its default action and this search stays shut.
    if (!opensSearch(event) || isDialogOpen()) return;
    event.preventDefault();
    setOpen(true);
  });
  // The listener is added once. The effect event lets it call the handler of the latest render
  // without subscribing again.
  useEffect(() => {
    const onKey = (event: globalThis.KeyboardEvent) => pressed(event);
    window.addEventListener('keydown', onKey);
    return () => window.removeEventListener('keydown', onKey);
  }, []);

  // What Enter opens. If 'class' is the top hit but unavailable, this is the next hit that can be
  // opened, and undefined if there is none.
  const first = found.find(({ destination }) => enabled(destination));
  const choose = (destination: Destination) => dialog.current?.close(destination);

  const closed = (choice: string) => {
    setOpen(false);
    // The result comes back as a plain string. Looking it up among the hits turns it into a
    // Destination again, and a result that matches no hit counts as dismissed, which puts the
    // focus back on the trigger.
    const chosen = found.find(({ destination }) => destination === choice);
    if (chosen) onChoose(chosen.destination);
    else trigger.current?.focus();
  };

  const submitted = (event: SubmitEvent) => {
    // Without this the browser would submit the form itself and load a page. With no hit to open,
    // Enter leaves the dialog as it is.
    event.preventDefault();
    if (first) choose(first.destination);
  };

  const typed = (event: KeyboardEvent<HTMLFormElement>) => {
    if (event.key === 'Escape') {
      // The field would only empty itself.
      event.preventDefault();
      dialog.current?.close();
    }
    if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
    // The arrow keys walk through the field and the enabled rows in document order. The close
    // button is not among the stops because it stands outside the list.
    const stops = [...event.currentTarget.querySelectorAll<HTMLElement>('input, li > button:enabled')];
    // indexOf gives -1 when the focus is on something else, such as the close button. Without a
    // next index the focus goes to the first stop.
    const next = nextMenuIndex(event.key, stops.indexOf(document.activeElement as HTMLElement), stops.length);
    event.preventDefault();
    stops[next ?? 0]?.focus();
  };

  return (
    <>
      <ActionButton
        ref={trigger}
        type="button"
        className="ghost search-trigger"
        aria-label={t('design.search.open')}
        onClick={() => {
          // Only the button starts with an empty field. The shortcut keeps the last query, which
          // is selected on focus.
          setQuery('');
          setOpen(true);
        }}
      >
        <Icon name="search" />
        <span>{t('design.search.short')}</span>
        <kbd>{t('design.search.shortcut')}</kbd>
      </ActionButton>
      <Modal ref={dialog} open={open} labelledBy={heading} className={styles.dialog} onClose={closed}>
        <form className={styles.search} onSubmit={submitted} onKeyDown={typed}>
          <header>
            <h2 id={heading}>{t('design.search.title')}</h2>
            <IconButton icon="close" label={t('common.close')} onClick={() => dialog.current?.close()} />
          </header>
          <ProductTextInput
            autoFocus
            type="search"
            label={t('design.search.input')}
            placeholder={t('design.search.placeholder')}
            contentBefore={<Icon name="search" />}
            value={query}
            // What is typed next takes the place of the last search.
            onFocus={(event) => event.target.select()}
            onChange={(event) => setQuery(event.target.value)}
          />
          {/* What Enter opens is only heard: on screen it stands first. */}
          <p role="status" className={first ? 'said' : undefined}>
            {first ? query.trim() !== '' && first.label : t('design.search.empty')}
          </p>
          {found.length > 0 && (
            <ul>
              {found.map(({ destination, label }) => (
                <li key={destination}>
                  <button
                    type="button"
                    title={enabled(destination) ? undefined : t('settings.displayNameUnavailable')}
                    disabled={!enabled(destination)}
                    onClick={() => choose(destination)}
                  >
                    <Icon name={areaRows[destination].icon} />
                    <span>{label}</span>
                    <Icon name="arrow" />
                  </button>
                </li>
              ))}
            </ul>
          )}
          <p className={styles.scope}>{t('design.search.scope')}</p>
        </form>
      </Modal>
    </>
  );
}
