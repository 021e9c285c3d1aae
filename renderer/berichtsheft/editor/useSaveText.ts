/*
 * Turns the save state of the open week into one sentence, shared by the page header and the
 * status cards so that both say the same.
 */
import { useTexts } from '../../kit/texts/texts';
import { factsOf, saveStatusModel } from '../state/bookState';
import { useBook, useWeek } from '../state/useBook';

/** Whether everything of the week is saved, in words. */
export function useSaveText(): string {
  const t = useTexts();
  const state = useBook(saveStatusModel);
  const count = useWeek((content) => factsOf(content).unsaved, 0);
  // There is no default on purpose of the types: with strict checks, a new state without a
  // sentence is a compile error.
  switch (state) {
    case 'saving':
      return t('berichtsheft.saving');
    case 'submitting':
      return t('berichtsheft.submitting');
    case 'unsaved':
      return t('berichtsheft.unsavedChanges', { count });
    case 'auto-pending':
      return t('berichtsheft.auto.pending');
    case 'all-saved':
      return t('berichtsheft.allSaved');
  }
}
