import type { Element } from 'domhandler';
import type { Page } from '../../page';
import { rawTextOf } from '../../pageText';
import { childrenOf, hasClass, present, textOf } from '../../questions/pageRules';
import { contentParts, questionTypeName } from '../../questions/answerMarks';
import { formControls, sentControls, type FormControl } from '../../forms/formControls';
import { editControlOf, parseExamTiming, type EditControl, type ExamTiming } from './pageScripts';
import { adapterFor, type LiveQuestion, type QuestionAdapter } from './questionAdapters';
import { isRefusal, refuse, type Refusal } from './refusal';
import { playerRoute, resolve, type ExamRoute } from './route';
import { testTitleOf } from './testPages';

/** One entry of the page's list of questions. */
export interface QuestionListEntry {
  /** Counted from 1. */
  readonly position: number;
  /** The platform's number of the question; empty for one that cannot be opened. */
  readonly sequence: string;
  /** As it stands in the page. */
  readonly href?: string;
  readonly answered: boolean;
  /** The question on screen. */
  readonly active: boolean;
}

export type QuestionReading =
  | { readonly kind: 'supported'; readonly adapter: QuestionAdapter; readonly live: LiveQuestion }
  | {
      readonly kind: 'unsupported';
      /** The platform's name for this kind of question. */
      readonly detectedType?: string;
      readonly reason: string;
    };

/** Where the page's links lead, as they stand in it. */
export type PageLinks = Readonly<Partial<Record<'previous' | 'next' | 'finish' | 'summary', string>>>;

/** A page that shows one question of an attempt. */
export interface PlayerPage {
  readonly refId: string;
  /** The attempt. */
  readonly activeId: string;
  /** The platform's number of the question on screen. */
  readonly sequence: string;
  /** Empty where the platform hides it. */
  readonly testTitle: string;
  readonly questionTitle?: string;
  readonly form: {
    /** Absolute. */
    readonly actionUrl: string;
    readonly controls: readonly FormControl[];
  };
  /** The second in which the page was made. */
  readonly formTimestamp: string;
  readonly editControl?: EditControl;
  readonly links: PageLinks;
  readonly list?: readonly QuestionListEntry[];
  readonly position: number;
  readonly total: number;
  /** Missing for a test without a working time. */
  readonly timing?: ExamTiming;
  readonly question: QuestionReading;
}

export const isPlayerPage = (read: PlayerPage | Refusal): read is PlayerPage => !isRefusal(read);

/** Which attempt and question a page is about: all of its links must agree. */
interface Place {
  readonly baseUrl: string;
  readonly refId: string;
  readonly activeId: string;
  readonly sequence: string;
}

/** The player's address behind a link of the page; nothing for one of another attempt, or one that carries a token. */
function linkRoute({ baseUrl, refId, activeId }: Place, href: string | undefined): ExamRoute | undefined {
  const route = playerRoute(href, baseUrl, refId);
  return route?.activeId === activeId && !route.hasRtoken ? route : undefined;
}

const roles: ReadonlyMap<string, keyof PageLinks> = new Map([
  ['previousQuestion', 'previous'],
  ['nextQuestion', 'next'],
  ['finishTest', 'finish'],
  ['outQuestionSummary', 'summary'],
]);

function readLinks(page: Page, form: Element, place: Place): PageLinks | Refusal {
  const links: Partial<Record<keyof PageLinks, string>> = {};
  for (const { name, attribs } of page.all('.ilTstNavElem[data-nextcmd]', form)) {
    const command = attribs['data-nextcmd'] ?? '';
    const role = roles.get(command);
    if (name !== 'a' || !role) continue;
    const href = attribs['href'] ?? '';
    const route = linkRoute(place, href);
    if (route?.cmd !== command || route.sequence !== place.sequence) {
      return refuse(`the ${command} link is not the player’s`);
    }
    if ((links[role] ?? href) !== href) return refuse(`two ${command} links differ`);
    links[role] = href;
  }
  return links;
}

function readEntry(item: Element, at: number, place: Place): QuestionListEntry | Refusal {
  if (!hasClass(item, 'listEntry')) return refuse('a question list entry is not one');
  const answered = hasClass(item, 'answered');
  if (answered === hasClass(item, 'unanswered')) return refuse('a question list entry has no single status');
  const entry = { position: at + 1, answered, active: hasClass(item, 'active') };

  const inside = (name: string): readonly Element[] =>
    childrenOf(item, name).filter((child) => hasClass(child, 'ilTstNavElem'));
  const [link, ...moreLinks] = inside('a');
  if (moreLinks.length > 0 || (!link && inside('span').length !== 1)) {
    return refuse('a question list entry has no single link');
  }
  if (!link) return { ...entry, sequence: '' };

  const { href, 'data-nextcmd': command, 'data-nextseq': sequence } = link.attribs;
  const route = linkRoute(place, href);
  if (!href || command !== 'showQuestion' || route?.cmd !== command || !sequence || route.sequence !== sequence) {
    return refuse('a question list link is not the player’s');
  }
  return { ...entry, sequence, href };
}

function readList(page: Page, place: Place): readonly QuestionListEntry[] | Refusal | undefined {
  const [list, ...more] = page.all('#tst_left ul.shortlist');
  if (!list) return undefined;
  if (more.length > 0) return refuse('more than one question list');
  const entries: QuestionListEntry[] = [];
  for (const [at, item] of page.all('li', list).entries()) {
    const entry = readEntry(item, at, place);
    if (isRefusal(entry)) return entry;
    if (entry.sequence !== '' && entries.some(({ sequence }) => sequence === entry.sequence)) {
      return refuse('two question list entries name the same question');
    }
    entries.push(entry);
  }
  const [active, ...moreActive] = entries.filter((entry) => entry.active);
  return active?.sequence === place.sequence && moreActive.length === 0
    ? entries
    : refuse('the question list does not mark the question on screen');
}

interface Position {
  readonly position: number;
  readonly total: number;
}

const positionText = /^(?:Frage|Question)\s+(\d{1,4})\s+(?:von|of)\s+(\d{1,4})\b/i;

/** "Frage 3 von 12" above the question. */
export function headerPosition(page: Page): Position | undefined {
  for (const selector of ['.ilTestQuestionSubtitleBlocks .pull-left > .small', 'h1.ilc_page_title_PageTitle']) {
    const [, position, total] = positionText.exec(textOf(page.first(selector))) ?? [];
    if (position !== undefined && total !== undefined) return { position: Number(position), total: Number(total) };
  }
  return undefined;
}

function readPosition(page: Page, list: readonly QuestionListEntry[] | undefined): Position | Refusal {
  const header = headerPosition(page);
  const listed = list && { position: list.findIndex(({ active }) => active) + 1, total: list.length };
  if (header && listed && (header.position !== listed.position || header.total !== listed.total)) {
    return refuse('the question list and the header disagree');
  }
  const found = listed ?? header;
  if (!found) return refuse('the page says neither the question list nor the question’s position');
  return found.position >= 1 && found.position <= found.total ? found : refuse('the position is outside the test');
}

/** The exam view hides the page's heading, and may show the test's title in its own place. */
const titleOf = (page: Page): string =>
  testTitleOf(page) || textOf(page.first('h1.ilHeader')) || textOf(page.first('#kioskTestTitle'));

/** What holds the question and its title. A platform without a class of its own for it has its usual page around it. */
const containerOf = (page: Page): string =>
  page.first('.tst_question-container') ? '.tst_question-container' : '#ilc_Page';

function questionTitleOf(page: Page): string | undefined {
  const title = textOf(page.first(`${containerOf(page)} h1.ilc_page_title_PageTitle`));
  return title === '' || positionText.test(title) ? undefined : title;
}

/** Whether people have put more on the question's page than the question: a text or a drawing that it needs. */
const hasMoreContent = (page: Page, block: Element): boolean =>
  page
    .all(containerOf(page))
    .flatMap((container) => contentParts(page, container))
    .some((part) => !page.contains(block, part) && !page.contains(part, block));

const timestampField = 'formtimestamp';

/** The question on the page; one that Tovilo does not answer leaves the rest of the page usable. */
export function readQuestion(
  page: Page,
  form: Element,
  controls: readonly FormControl[],
  editControl: EditControl | undefined,
): QuestionReading {
  const unsupported = (reason: string, detectedType?: string): QuestionReading => ({
    kind: 'unsupported',
    reason,
    ...present({ detectedType }),
  });
  const [block, ...moreBlocks] = page.all(`${containerOf(page)} .ilc_question_Standard`, form);
  if (!block || moreBlocks.length > 0) return unsupported('no single question block');
  const [typed, ...moreTyped] = childrenOf(block).filter(
    (child) => questionTypeName(child.attribs['class']) !== undefined,
  );
  const type = questionTypeName(typed?.attribs['class']);
  if (!typed || !type || moreTyped.length > 0) return unsupported('no single question of a type', type);
  if (hasMoreContent(page, block)) return unsupported('the page shows more than the question', type);
  const adapter = adapterFor(type);
  if (!adapter) return unsupported('a type Tovilo does not answer', type);
  if (!editControl) return unsupported('the question is not open for answers', type);
  if (!editControl.withFormChangeDetection || editControl.withBackgroundChangeDetection) {
    return unsupported('the question saves in the background', type);
  }
  const live = adapter.readLive(page, typed, controls);
  if (isRefusal(live)) return unsupported(live.refusal, type);
  if (sentControls(controls).some(({ name }) => name !== timestampField && !live.fieldNames.has(name))) {
    return unsupported('the question form sends more than the answer', type);
  }
  // The choice of an earlier attempt: it is shown, but counts for nothing until it is saved.
  const isEarlier = !editControl.isAnswered && !editControl.isAnswerChanged;
  const { shown, ...unanswered } = live;
  return { kind: 'supported', adapter, live: shown === undefined || isEarlier ? unanswered : live };
}

/** The one form of a question page, and what its address says. */
function readForm(page: Page, baseUrl: string, refId: string) {
  const [form, ...more] = page.all('form[id="taForm"]');
  if (!form || more.length > 0) return refuse('no single question form');
  if (form.attribs['method']?.toLowerCase() !== 'post') return refuse('the question form does not post');
  const action = form.attribs['action'] ?? '';
  const route = playerRoute(action, baseUrl, refId);
  if (route?.cmd !== 'post' || !route.hasRtoken || route.fallbackCmd !== 'submitIntermediateSolution') {
    return refuse('the question form does not post to the player');
  }
  const { activeId, sequence } = route;
  if (!activeId || !sequence) return refuse('the question form names no attempt or question');
  const { controls, unexpected } = formControls(page, form);
  if (unexpected[0] !== undefined) return refuse(`the question form holds ${unexpected[0]}`);

  const timestamps = controls.filter(({ name }) => name === timestampField);
  const formTimestamp = timestamps[0]?.value;
  if (
    formTimestamp === undefined ||
    timestamps.some(({ type, value }) => type !== 'hidden' || value !== formTimestamp)
  ) {
    return refuse('the question form has no single form timestamp');
  }
  if (!/^\d{9,11}$/.test(formTimestamp)) return refuse('the form timestamp is not one');
  return { element: form, actionUrl: resolve(action, baseUrl), controls, formTimestamp, activeId, sequence };
}

/** A question page of this test; refused where anything about it is not as known, since a guess could cost an answer. */
export function parsePlayerPage(page: Page, baseUrl: string, refId: string): PlayerPage | Refusal {
  const form = readForm(page, baseUrl, refId);
  if (isRefusal(form)) return form;
  const { element, actionUrl, controls, formTimestamp, activeId, sequence } = form;
  const scripts = page.all('script:not([src])').map(rawTextOf);
  const editControl = editControlOf(scripts);
  if (editControl === 'malformed') return refuse('the edit control cannot be read');
  if (editControl?.forcedInstantFeedback || editControl?.nextQuestionLocks) {
    return refuse('the test locks or checks answers as they are saved');
  }
  const place = { baseUrl, refId, activeId, sequence };
  const links = readLinks(page, element, place);
  if (isRefusal(links)) return links;
  const list = readList(page, place);
  if (isRefusal(list)) return list;
  const where = readPosition(page, list);
  if (isRefusal(where)) return where;
  const timing = parseExamTiming(scripts, page.first('#timeleft') !== undefined);
  if (timing === 'malformed') return refuse('the working time cannot be read');

  return {
    refId,
    activeId,
    sequence,
    testTitle: titleOf(page),
    form: { actionUrl, controls },
    formTimestamp,
    links,
    ...where,
    question: readQuestion(page, element, controls, editControl),
    ...present({ questionTitle: questionTitleOf(page), editControl, list, timing }),
  };
}
