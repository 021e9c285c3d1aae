/*
 * Holds the state of the open help: the query, the open article and the row to which the focus
 * returns. The body shows the article if one is open, else the results for a query that is not
 * blank, else the home page. Typing closes the article, while going back from it keeps the query
 * and so leads to the list it was opened from. Each way out goes through onLeave, with or without
 * a destination.
 */
import { useLayoutEffect, useRef, useState, type KeyboardEvent } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { wrapTab } from '../kit/page/wrapTab';
import { ProductTextInput } from '../kit/ProductTextInput';
import { SaidOnce } from '../kit/SaidOnce';
import { useTexts } from '../kit/texts/texts';
import { ArticleView } from './ArticleView';
import type { HelpArticle } from './articles';
import type { HelpArea } from './helpAreas';
import { HelpHome } from './HelpHome';
import type { HelpExit } from './HelpPanel';
import styles from './HelpPanel.module.css';
import { HelpResults } from './HelpResults';
import { longestQuery } from './searchArticles';
import { useFoundArticles } from './useFoundArticles';

export const helpTitleId = 'help-title';

interface HelpContentProps {
  readonly area: HelpArea;
  readonly community: string | null;
  /** Closes the help without a way on when called with nothing. */
  readonly onLeave: (exit?: HelpExit) => void;
}

export function HelpContent({ area, community, onLeave }: HelpContentProps) {
  const t = useTexts();
  const [query, setQuery] = useState('');
  const [article, setArticle] = useState<HelpArticle | null>(null);
  const body = useRef<HTMLDivElement>(null);
  const search = useRef<HTMLInputElement>(null);
  /** The article whose row gets the focus back. */
  const returning = useRef<string | null>(null);
  // Spaces alone do not count as a search, so the home page stays.
  const isSearching = query.trim() !== '';
  const found = useFoundArticles(query);
  // The same words serve the heading of the results and the spoken announcement.
  const count = found.length === 0 ? t('help.noResults') : t('help.results', { count: found.length });

  // Runs before painting, after each change of article or query, so that new content starts at its
  // top without a visible jump. On the way back the row is already in the DOM and can take the
  // focus.
  useLayoutEffect(() => {
    body.current?.scrollTo({ top: 0 });
    // While an article is open the id is kept for later. It is null on the first run and after
    // typing, and then the focus stays where it is.
    if (article || returning.current === null) return;
    const row = body.current?.querySelector<HTMLElement>(`[data-article="${returning.current}"]`);
    // Used up at once, so that a later change of the query does not pull the focus to this row
    // again.
    returning.current = null;
    row?.focus();
  }, [article, query]);

  const openArticle = (chosen: HelpArticle) => {
    // Remembered on opening, because the row is gone from the DOM once the article takes its
    // place.
    returning.current = chosen.id;
    setArticle(chosen);
  };

  const typed = (event: KeyboardEvent<HTMLElement>) => {
    // The window's own keys rest while the help is open.
    event.stopPropagation();
    wrapTab(event);
    // F1 with Alt, Ctrl or Meta is left alone. Plain F1 selects the search text, so that typing
    // replaces it.
    if (event.key !== 'F1' || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    search.current?.select();
  };

  const typedInSearch = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key === 'Escape') {
      // The field would only empty itself, also when there is nothing in it.
      event.preventDefault();
      // Escape works in two steps: with text in the field it empties it, and only on an empty
      // field does it leave the help. A field with nothing but spaces is emptied first.
      if (query === '') onLeave();
      else setQuery('');
    }
    if (event.key === 'ArrowDown' && isSearching) {
      event.preventDefault();
      // Goes to the first result. If an article is open instead, there is no such row and the
      // focus stays in the field.
      body.current?.querySelector<HTMLElement>('[data-article]')?.focus();
    }
  };

  return (
    <div className={styles.help} onKeyDown={typed}>
      <header>
        <Icon name="help" size={20} />
        <h2 id={helpTitleId}>{t('help.title')}</h2>
        <IconButton icon="close" label={t('help.close')} onClick={() => onLeave()} />
        <p>{t('help.subtitle')}</p>
      </header>
      <search>
        <ProductTextInput
          ref={search}
          autoFocus
          type="search"
          label={t('help.searchLabel')}
          placeholder={t('help.searchPlaceholder')}
          maxLength={longestQuery}
          autoComplete="off"
          spellCheck={false}
          contentBefore={<Icon name="search" />}
          value={query}
          onChange={(event) => {
            // The new query and the closed article are applied in one render, so the layout effect
            // runs once and already finds the id cleared.
            setQuery(event.target.value);
            // The results take the article's place, and nobody wants the focus taken away.
            returning.current = null;
            setArticle(null);
          }}
          onKeyDown={typedInSearch}
        />
      </search>
      <SaidOnce sentence={isSearching ? count : null} />
      <div ref={body} className={styles.body}>
        {article ? (
          <ArticleView article={article} area={area} onBack={() => setArticle(null)} onLeave={onLeave} />
        ) : isSearching ? (
          <HelpResults found={found} count={count} onOpen={openArticle} />
        ) : (
          <HelpHome area={area} community={community} onOpen={openArticle} onLeave={onLeave} />
        )}
      </div>
      <footer>
        <ActionButton type="button" className="ghost" onClick={() => onLeave('changelog')}>
          {t('help.whatsNew')}
        </ActionButton>
        <p>{t('help.localNote')}</p>
      </footer>
    </div>
  );
}
