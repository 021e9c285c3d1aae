/*
 * Builds a message box as a self-contained page and works out which button index stands for
 * dismissing it. Both parts use positions in the buttons list, so an answer and a cancellation can
 * be read alike.
 */
import type { MessageBoxOptions } from 'electron';

/**
 * One pass over the text, so the "&" of a new entity is not escaped again: "<" becomes "&#60;".
 */
const escape = (text: string): string => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`);

/** What closing the box without an answer counts as. */
export function cancelOf({ buttons = [], cancelId, defaultId }: MessageBoxOptions): number {
  if (cancelId !== undefined) return cancelId;
  // An explicit cancelId has already won; next comes the first button labelled exactly "cancel" or
  // "no" in any case. ['Save', 'Cancel'] gives 1. Failing that, ['Save', 'Discard'] with defaultId
  // 0 gives 1, so that dismissing does not pick the default.
  const named = buttons.findIndex((label) => /^(?:cancel|no)$/i.test(label));
  if (named >= 0) return named;
  return defaultId === 0 && buttons.length > 1 ? 1 : 0;
}

/** The page of a message box; its promise `chosen` tells which button was pressed. */
export function messageBoxPage(options: MessageBoxOptions): string {
  const { buttons = ['OK'], checkboxChecked, checkboxLabel, defaultId, detail = '', message, title = '' } = options;
  const button = (label: string, index: number): string =>
    `<button value="${index}"${index === defaultId ? ' autofocus' : ''}>${escape(label)}</button>`;
  const checkbox = checkboxLabel
    ? `<label><input type="checkbox"${checkboxChecked ? ' checked' : ''}> ${escape(checkboxLabel)}</label>`
    : '';
  // One listener on the div serves all buttons; a click between them hits the div, which has no
  // value, and is ignored. The checkbox is read at the moment of the press.
  const page = `<!doctype html><meta charset="utf-8"><title>${escape(title)}</title>
<style>body { font: 14px system-ui; margin: 24px } h1 { font-size: 16px } p { white-space: pre-wrap } button { margin: 16px 8px 0 0 }</style>
<h1>${escape(message)}</h1><p>${escape(detail)}</p>${checkbox}<div>${buttons.map(button).join('')}</div>
<script>
  const chosen = new Promise((done) => document.querySelector('div').addEventListener('click', ({ target }) => {
    if (target.value !== undefined) done({ response: Number(target.value), checkboxChecked: document.querySelector('input')?.checked ?? false });
  }));
</script>`;
  // Encoding is needed because a bare "#", as in the entities from escape, would end the address's
  // data early.
  return `data:text/html;charset=utf-8,${encodeURIComponent(page)}`;
}
