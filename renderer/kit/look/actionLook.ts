/**
 * Sorts a button by searching its style words, where the first match wins: "km-btn btn-primary" is
 * primary, not ghost. Words without a match give secondary and medium.
 */
export type ActionVariant = 'danger' | 'primary' | 'ghost' | 'secondary';
export type ActionSize = 'large' | 'small' | 'medium';

/** What a button's style words say about its weight. */
export function actionVariant(words: string): ActionVariant {
  if (/btn-danger|destructive/.test(words)) return 'danger';
  if (/btn-primary|\bprimary\b/.test(words)) return 'primary';
  if (/ghost|link|km-btn/.test(words)) return 'ghost';
  return 'secondary';
}

export function actionSize(words: string): ActionSize {
  if (words.includes('btn-lg')) return 'large';
  return words.includes('btn-sm') ? 'small' : 'medium';
}
