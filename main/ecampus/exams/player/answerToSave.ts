import type { LiveAnswer } from '../../../../bridge/player';
import { AppError } from '../../../errors';
import { formBody, type FormControl } from '../../forms/formControls';
import { optionKey, type QuestionPhase } from './phases';
import type { PlayerPage } from './questionPage';
import { navigationField } from './protocol';

/** An answer that is to be saved; without an option it takes back what the platform holds. */
export interface AnswerToSave {
  readonly option: string | undefined;
}

const invalid = (message: string): AppError => new AppError('invalid-input', message);

/** What the answer on screen means for the platform; nothing when it has that answer already. */
export function answerToSave({ page }: QuestionPhase, answer: LiveAnswer, keySecret: string): AnswerToSave | undefined {
  const { question } = page;
  const isChangePending = page.editControl?.isAnswerChanged === true;
  if (question.kind === 'unsupported') {
    if (isChangePending) {
      throw new AppError('forbidden', 'zUdirav holds an unsaved change of a question Tovilo does not answer.');
    }
    if (answer) throw invalid('This question takes no answer in Tovilo.');
    return undefined;
  }
  const { adapter, live } = question;
  let option = live.shown;
  if (answer) {
    const { optionKey: key } = answer;
    option = live.question.options.find(({ id }) => optionKey(page, id, keySecret) === key)?.id;
    if (key !== null && option === undefined) throw invalid('No such option on this question.');
    if (option === undefined && live.shown !== undefined) throw invalid('An answer cannot be taken back here.');
  }
  if (!adapter.validate(live.question, option)) throw invalid('No such option.');
  return isChangePending || option !== live.shown ? { option } : undefined;
}

/** The platform has exactly this answer, and nothing that is still to be saved. */
export function isSaved({ editControl, question }: PlayerPage, { option }: AnswerToSave): boolean {
  return (
    question.kind === 'supported' &&
    question.live.shown === option &&
    editControl?.isAnswerChanged === false &&
    editControl.isAnswered === (option !== undefined)
  );
}

/** The question's form as a browser would post it, with this answer in place of the one that it shows. */
export function saveForm(
  { question, form: { controls } }: PlayerPage,
  { option }: AnswerToSave,
  { link, stamp }: { readonly link: string; readonly stamp: string },
): string {
  if (question.kind === 'unsupported') throw invalid('This question takes no answer in Tovilo.');
  const { adapter, live } = question;
  const isAnswer = ({ name }: FormControl): boolean => live.fieldNames.has(name);
  const first = controls.find(isAnswer);
  return formBody([
    ...controls.flatMap((control): readonly (readonly [string, string])[] => {
      const { name, type, value, checked } = control;
      if (control === first) return adapter.serializeLiveAnswer(live.question, option);
      if (isAnswer(control) || ((type === 'radio' || type === 'checkbox') && !checked)) return [];
      return [[name, name === 'formtimestamp' ? stamp : value]];
    }),
    [navigationField, link],
    ['cmd[submitSolution]', 'Save'],
  ]);
}
