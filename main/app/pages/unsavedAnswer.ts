import type { WebContents } from 'electron';
import { within } from '../within';

/** A page that is just saving is waited for: once the next one is there, nothing is unsaved any more. */
export const answersWithinMs = 4000;

/**
 * A field that was used differs from what the page brought. What is dragged, marked or uploaded lies in hidden fields or in
 * the page's scripts, which never differ so: there the platform's own mark tells, "(in Bearbeitung)".
 */
const differs = `(() => {
  const fields = [...(document.getElementById('taForm')?.elements ?? [])];
  const isChanged = (field) => {
    if (field.type === 'radio' || field.type === 'checkbox') return field.checked !== field.defaultChecked;
    if (field.type !== 'select-one') return 'defaultValue' in field && field.value !== field.defaultValue;
    return field.selectedIndex !== Math.max(0, [...field.options].findLastIndex((option) => option.defaultSelected));
  };
  // Where texts can be formatted, the editor keeps them until the form is sent.
  const editors = Object.values(globalThis.tinymce?.editors ?? {});
  // Also in a part of the page that is folded away: only the mark itself says whether it holds.
  const isShown = (mark) => getComputedStyle(mark).display !== 'none';
  const marks = [...document.querySelectorAll('.ilTestAnswerStatusEditing')];
  return fields.some(isChanged) || editors.some((editor) => editor.isDirty()) || marks.some(isShown);
})()`;

/** Whether an address is that of a test that is being taken. */
export const isTestPage = (url: string): boolean => /[?&]cmdclass=iltestplayer/i.test(url);

/**
 * Whether the page is a test's and holds an answer that was never saved: the platform saves with "Weiter", and with nothing
 * else. A page that cannot say is taken for one that does.
 */
export async function holdsUnsavedAnswer(page: WebContents): Promise<boolean> {
  if (page.isDestroyed() || page.isCrashed() || !isTestPage(page.getURL())) return false;
  const asked = page.executeJavaScript(differs).then(Boolean, () => !page.isDestroyed());
  return within(answersWithinMs, asked, () => !page.isDestroyed());
}
