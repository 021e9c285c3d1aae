/*
 * Words one unsaved item for the dialog: a title from its kind and label, and a detail from its
 * state, its number of changes or its reason. Both functions choose a text key and leave the
 * wording to the translate function they are given.
 */
import type { Translate } from '../../texts';
import type { UnsavedWorkItem } from './unsavedWork';

/** What is unsaved. */
export function itemTitle({ kind, label }: UnsavedWorkItem, t: Translate): string {
  switch (kind) {
    case 'exam':
      return label ? t('unsaved.examNamed', { exam: label }) : t('unsaved.exam');
    case 'practice':
      return label ? t('unsaved.practiceNamed', { exam: label }) : t('unsaved.practice');
    case 'berichtsheft':
      return label ? t('unsaved.berichtsheftWeek', { week: label }) : t('unsaved.berichtsheft');
    case 'mail':
      return label ? t('unsaved.mailSubject', { subject: label }) : t('unsaved.mail');
    default:
      // Kinds without a label end here, so each of them needs a text under its own name, such as
      // unsaved.feedback.
      return t(`unsaved.${kind}`);
  }
}

/** How far it is from being saved. */
export function itemDetail({ kind, state, changes, reason }: UnsavedWorkItem, t: Translate): string {
  // Comes before the kinds, because a running save hides every other detail.
  if (state === 'saving') return t(kind === 'mail' ? 'unsaved.mailSending' : 'unsaved.saving');
  switch (kind) {
    case 'exam':
      return t(changes ? 'unsaved.examAnswer' : 'unsaved.examRunning');
    case 'practice':
      return t('unsaved.practiceDetail');
    case 'berichtsheft':
    case 'mailSettings':
      // A missing count reads as 1, while a count of 0 stays 0.
      return t('unsaved.changes', { count: changes ?? 1 });
    case 'feedback':
      if (reason === 'needsStars') return t('unsaved.feedbackNeedsStars');
      return t(reason === 'failed' ? 'unsaved.feedbackFailed' : 'unsaved.feedbackPending');
    case 'mail':
      return t('unsaved.mailNotSent');
    case 'chatgpt':
      return changes ? t('unsaved.chatgptFiles', { count: changes }) : t('unsaved.chatgptNotSent');
  }
}
