import { isTag, isText, type ChildNode, type Element } from 'domhandler';
import type { InlineImage } from '../../../bridge/images';
import type { ClozeGap, MatchingPair, QuestionSolution, SolutionAnswer, SolutionOption } from '../../../bridge/review';
import { inlineHtml, type InlineHtml, type InlineHtmlOptions } from '../../html/inlineHtml';
import { childrenOf, hasClass, parseNumber, present, textOf } from '../questions/pageRules';
import type { Page } from '../page';
import { isTickedIcon, onlyInEcampus, optionNodes, questionTypeName, verdictsIn } from '../questions/answerMarks';
import { bestSingleChoice } from './bestSolution';
import { exactMatchingRows, exactMultipleChoiceRows } from './exactRows';
import { besideQuestion, isAllBeside, questionBlocks, questionIn, type QuestionBlocks } from './questionBlocks';

const listed = (images: readonly InlineImage[]): readonly InlineImage[] | undefined =>
  images.length > 0 ? images : undefined;

/** Reads one question element; remembers whether any of its texts had a picture. */
class AnswerReader {
  hasImages = false;

  constructor(
    private readonly page: Page,
    private readonly question: Element,
  ) {}

  inline(nodes: readonly ChildNode[], { replace }: Pick<InlineHtmlOptions, 'replace'> = {}): InlineHtml {
    const inline = inlineHtml(nodes, {
      replace: (element) => replace?.(element) ?? this.#missing(element),
    });
    this.hasImages ||= inline.hasImages;
    return inline;
  }

  /** Something is missing here, as where a picture has no usable address. */
  #missing({ name }: Element): string | undefined {
    if (!onlyInEcampus.includes(name)) return undefined;
    this.hasImages = true;
    return '<span data-image=""></span>';
  }

  options(): readonly SolutionOption[] {
    return this.page.all('.ilc_qanswer_Answer', this.question).map((answer) => {
      const { html, images } = this.inline(optionNodes(this.page, answer));
      const shown = this.page.all('img', answer);
      const ticked = this.page
        .all('input[checked]', answer)
        .some(({ attribs }) => /^(?:radio|checkbox)$/i.test(attribs['type'] ?? ''));
      return {
        html,
        selected: ticked || shown.some((image) => isTickedIcon(image) === true),
        ...present({ images: listed(images), verdict: verdictsIn(shown)[0] }),
      };
    });
  }

  pairs(): readonly MatchingPair[] {
    return this.page.all('table.solutiontable tr', this.question).flatMap((row) => {
      const cells = childrenOf(row, 'td');
      const sides = cells.filter((cell) => hasClass(cell, 'matching'));
      const [definition, term] = sides;
      if (!definition || !term) return [];
      const [left, right] = [this.#side(definition), this.#side(term)];
      const marks = cells.filter((cell) => !sides.includes(cell)).flatMap((cell) => this.page.all('img', cell));
      return {
        definitionHtml: left.html,
        termHtml: right.html,
        ...present({
          definitionImages: listed(left.images),
          termImages: listed(right.images),
          verdict: verdictsIn(marks)[0],
        }),
      };
    });
  }

  #side(cell: Element): InlineHtml {
    const box = this.page.first('.solutionbox', cell);
    return this.inline(box?.children ?? this.page.all('img.ilc_qimg_QuestionImage', cell));
  }

  cloze(): SolutionAnswer & { readonly type: 'cloze' } {
    const { page, question } = this;
    const text = page.first('.ilAssClozeTest', question) ?? page.first('.ilc_qanswer_Answer', question);
    const places: Element[] = [];
    for (const place of text ? page.all('.solutionbox, input, select', text) : []) {
      const last = places.at(-1);
      const isField = place.name !== 'input' || !/^(?:hidden|submit|button)$/i.test(place.attribs['type'] ?? '');
      if (isField && !(last && page.contains(last, place))) places.push(place);
    }
    const marks = new Map(places.map((place) => [place, markBehind(place)]));
    const taken = new Set(marks.values());
    const { html, images } = this.inline(text?.children ?? [], {
      replace: (element) => {
        if (taken.has(element)) return '';
        const gap = places.indexOf(element);
        return gap < 0 ? undefined : `<span data-gap="${gap}"></span>`;
      },
    });
    const gaps = places.map((place): ClozeGap => {
      const mark = marks.get(place);
      return { value: this.#valueOf(place), ...present({ verdict: mark && verdictsIn([mark])[0] }) };
    });
    return { type: 'cloze', textHtml: html, gaps, ...present({ textImages: listed(images) }) };
  }

  #valueOf(place: Element): string {
    if (place.name === 'input') return (place.attribs['value'] ?? '').trim();
    if (place.name !== 'select') return textOf(place);
    return textOf(this.page.first('option[selected]', place) ?? this.page.first('option', place));
  }
}

/** The verdict icon that stands right behind a gap. */
function markBehind(place: Element): Element | undefined {
  let next = place.nextSibling;
  while (next && isText(next) && next.data.trim() === '') next = next.nextSibling;
  return next && isTag(next) && next.name === 'img' && verdictsIn([next]).length > 0 ? next : undefined;
}

/** The pairs of the best solution, where the page shows one: everything behind the question's own answer. */
function bestPairs(page: Page, { blocks: [, ...best] }: QuestionBlocks): readonly MatchingPair[] | undefined {
  return best.length > 0 ? best.flatMap((block) => new AnswerReader(page, block).pairs()) : undefined;
}

function answerOf(page: Page, found: QuestionBlocks, question: Element, reader: AnswerReader): SolutionAnswer {
  const typeName = questionTypeName(question.attribs['class']) ?? '';
  switch (typeName) {
    case 'SingleChoice': {
      const options = reader.options();
      const bestSolution = bestSingleChoice(page, found, options);
      return { type: 'single_choice', options, showsBest: found.blocks.length > 1, ...present({ bestSolution }) };
    }
    case 'MultipleChoice':
      return { type: 'multiple_choice', options: reader.options(), exactRows: exactMultipleChoiceRows(page, question) };
    case 'MatchingQuestion': {
      const pairs = reader.pairs();
      const exactRows = exactMatchingRows(page, question, pairs.length);
      return { type: 'matching', pairs, exactRows, ...present({ bestPairs: bestPairs(page, found) }) };
    }
    case 'ClozeTest':
      return reader.cloze();
    default: {
      const isTitle = (node: ChildNode): boolean => isTag(node) && hasClass(node, 'ilc_qtitle_Title');
      const { html, images } = reader.inline(question.children.filter((node) => !isTitle(node)));
      return { type: 'other', typeName, answerHtml: html, ...present({ answerImages: listed(images) }) };
    }
  }
}

const pointsPart = /\(\s*(\d+(?:[.,]\d+)?)\s*(?:punkte?|points?|pkt\.?)\s*\)$/i;

/** One question with its answer, from the page that shows both; nothing where the page holds no such question. */
export function parseQuestionSolution(page: Page): QuestionSolution | undefined {
  const pageElement = page.first('#ilc_Page');
  const found = pageElement && questionBlocks(page, pageElement);
  const [block] = found?.blocks ?? [];
  const question = block && questionIn(page, block);
  if (!found || !question) return undefined;

  const heading = textOf(page.first('h2.ilc_PageTitle', pageElement));
  const [, points] = pointsPart.exec(heading) ?? [];
  const reader = new AnswerReader(page, question);
  const title = page.first('.ilc_qtitle_Title', question);
  const { before, after } = besideQuestion(page, block);
  // Among others the question is a block of its own.
  const isAlone = before.length + after.length === 0;
  const text = reader.inline(isAlone ? (title?.children ?? []) : [...before, ...(title ? [title] : []), ...after]);
  const answer = answerOf(page, found, question, reader);
  return {
    ...answer,
    questionId: /-qpl-(\d+)(?!\w)/.exec(page.html)?.[1] ?? '',
    title: points === undefined ? heading : heading.replace(pointsPart, '').trim(),
    ...present({ maxPoints: parseNumber(points ?? ''), questionImages: listed(text.images) }),
    questionHtml: text.html,
    hasImages: reader.hasImages,
    isWhole: !found.answersOnly && isAllBeside(page, pageElement, found.blocks),
  };
}
