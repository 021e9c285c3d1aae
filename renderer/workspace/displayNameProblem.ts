/*
 * Turns the reason for a refused display name into a translated text.
 */
import { longestDisplayName, type SetDisplayNameAnswer } from '../../bridge/profile';
import type { Translate } from '../../texts';

export type DisplayNameProblem = Extract<SetDisplayNameAnswer, { readonly saved: false }>['problem'];

/** Why a name was not taken. */
export function displayNameProblem(problem: DisplayNameProblem, t: Translate): string {
  // There is no default, so under strict checks a new problem without a case fails to compile.
  switch (problem) {
    case 'length':
      return t('settings.displayNameLength', { max: longestDisplayName });
    case 'taken':
      return t('settings.displayNameTaken');
    case 'characters':
      return t('settings.displayNameCharacters');
  }
}
