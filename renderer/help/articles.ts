/*
 * Joins each article's id with its area, its tour and its texts into one ordered list, and splits
 * a body into blocks for display. The ids are the keys of the text table, so an article without
 * texts does not compile.
 */
import type { Text } from '../../texts/form';
import { helpArticles } from '../../texts/helpArticles';
import type { HelpArea } from './helpAreas';
import type { TourId } from './tours';

type ArticleId = keyof typeof helpArticles;

export interface HelpArticle {
  readonly id: ArticleId;
  readonly area: HelpArea;
  /** The tour that shows on screen what the article tells. */
  readonly tour: TourId | null;
  readonly title: Text;
  readonly summary: Text;
  readonly keywords: Text;
  readonly body: Text;
}

/**
 * The texts are spread last, so a field named id, area or tour in them would replace the argument.
 */
const article = (id: ArticleId, area: HelpArea, tour: TourId | null = null): HelpArticle => ({
  id,
  area,
  tour,
  ...helpArticles[id],
});

/** Every list keeps this order. */
export const articles: readonly HelpArticle[] = [
  article('start', 'general', 'onboarding'),
  article('navigation', 'general', 'onboarding'),
  article('shortcuts', 'general'),
  article('notifications', 'general'),
  article('privacy', 'general'),
  article('today', 'today', 'today'),
  article('class', 'class', 'class'),
  article('courses', 'courses', 'courses'),
  article('preview', 'courses', 'courses'),
  article('learn', 'learn'),
  article('exams', 'exams', 'exams'),
  article('berichtsheft', 'berichtsheft', 'berichtsheft'),
  article('berichtsheftSubmit', 'berichtsheft', 'berichtsheft'),
  article('lernzeitkonto', 'lernzeitkonto'),
  article('mail', 'mail', 'mail'),
  article('chatgpt', 'chatgpt', 'chatgpt'),
  article('techchat', 'techchat'),
  article('settings', 'settings', 'settings'),
];

/**
 * Keeps the order of the full list; an area without articles gives an empty one.
 */
export const articlesOf = (area: HelpArea): readonly HelpArticle[] => articles.filter((one) => one.area === area);

export type BodyBlock =
  { readonly kind: 'paragraph'; readonly text: string } | { readonly kind: 'list'; readonly items: readonly string[] };

/**
 * The space belongs to the mark: a line "•x" or a lone "•" is no list item, and turns its whole
 * block into a paragraph.
 */
const bullet = '• ';

/** An article's text in its paragraphs and lists. */
export const bodyBlocks = (body: string): readonly BodyBlock[] =>
  body
    .split(/\n\s*\n/)
    .map((block) => block.trim())
    .filter((block) => block !== '')
    .map((block) => {
      // Trimming each line first lets an indented bullet count. The second trim, after the mark is
      // cut off, turns "•  b" into "b".
      const lines = block.split('\n').map((line) => line.trim());
      return lines.every((line) => line.startsWith(bullet))
        ? { kind: 'list', items: lines.map((line) => line.slice(bullet.length).trim()) }
        : { kind: 'paragraph', text: lines.join(' ') };
    });
