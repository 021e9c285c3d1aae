import type { Element } from 'domhandler';
import type { RichContent, SingleChoiceView } from '../../../../bridge/player';
import type { Page } from '../../page';
import type { FormControl } from '../../forms/formControls';
import type { Refusal } from './refusal';
import { singleChoice } from './singleChoice';

/** A question that can be answered in Tovilo. */
export interface PlayerQuestion {
  readonly kind: 'single-choice';
  readonly prompt: RichContent;
  readonly options: readonly PlayerOption[];
}

export interface PlayerOption {
  /** The platform's value of the option. */
  readonly id: string;
  readonly content: RichContent;
}

/** A question as it stands on a page. */
export interface LiveQuestion {
  readonly question: PlayerQuestion;
  /** The option that the page shows as chosen. */
  readonly shown?: string;
  /** The form's fields that carry the answer. */
  readonly fieldNames: ReadonlySet<string>;
}

/** All that Tovilo knows of one of the platform's kinds of questions. */
export interface QuestionAdapter {
  readLive(page: Page, block: Element, controls: readonly FormControl[]): LiveQuestion | Refusal;
  /** Whether this can be an answer to the question; undefined is none. */
  validate(question: PlayerQuestion, optionId: string | undefined): boolean;
  /** The fields that carry the answer. */
  serializeLiveAnswer(question: PlayerQuestion, optionId: string | undefined): readonly (readonly [string, string])[];
  toView(question: PlayerQuestion, keyOf: (optionId: string) => string): SingleChoiceView;
}

const adapters: ReadonlyMap<string, QuestionAdapter> = new Map([['SingleChoice', singleChoice]]);

/** What answers questions of this kind; the names are the platform's. */
export const adapterFor = (typeName: string): QuestionAdapter | undefined => adapters.get(typeName);
