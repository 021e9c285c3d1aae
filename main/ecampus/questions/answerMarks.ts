import type { ChildNode, Element } from 'domhandler';
import type { Verdict } from '../../../bridge/review';
import { choiceOfIcon, verdictOfIcon } from '../../html/inlineHtml';
import type { Page } from '../page';
import { textOf } from './pageRules';

// What the platform's answer pages mark with classes and icons.

/** The platform's name for the kind of question that an element holds. */
export function questionTypeName(classes: string | undefined): string | undefined {
  const [, name] = /(?:^|\s)ilc_question_(\S+)/.exec(classes ?? '') ?? [];
  return name === 'Standard' ? undefined : name;
}

const sourceOf = ({ attribs }: Element): string => attribs['src'] ?? '';

export const verdictsIn = (images: readonly Element[]): readonly Verdict[] =>
  images.flatMap((image) => verdictOfIcon(sourceOf(image)) ?? []);

export const isTickedIcon = (image: Element): boolean | undefined => choiceOfIcon(sourceOf(image));

/** Drawings, films and formulas that are no plain picture: only the platform's own page shows them. */
export const onlyInEcampus: readonly string[] = 'iframe frame object embed svg math video audio canvas'.split(' ');

const anyPicture = ['img', ...onlyInEcampus].join();

/**
 * The texts, drawings and files that people have put on a page. The platform gives all such parts a class "ilc_…", and its
 * own parts "ilc_page_…".
 */
export const contentParts = (page: Page, within: Element): readonly Element[] =>
  page
    .all('[class*="ilc_"]', within)
    .filter(
      (part) =>
        /(?:^|\s)ilc_(?!page_|PageTitle(?:\s|$))/.test(part.attribs['class'] ?? '') &&
        (textOf(part) !== '' || page.first(anyPicture, part) !== undefined),
    );

/** What an answer shows: its pictures first, then its text. */
export function optionNodes(page: Page, answer: Element): readonly ChildNode[] {
  const text = page.first('.answertext', answer);
  const pictures = page
    .all('img.ilc_qimg_QuestionImage, .ilc_qimg_QuestionImage img', answer)
    .filter((picture) => !text || !page.contains(text, picture));
  return [...pictures, ...(text?.children ?? [])];
}
