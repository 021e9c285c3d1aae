/*
 * Builds a context menu on each right-click from what Electron reports about the spot: spelling
 * suggestions, cut, copy and paste in a field, copy alone on selected text elsewhere.
 */
import { BrowserWindow, Menu, WebContentsView, type MenuItemConstructorOptions, type WebContents } from 'electron';
import type { MainTexts } from '../../texts';

/** Where a page begins in its window: a site lies somewhere in it. */
function originOf(page: WebContents, window: Electron.BrowserWindow): { readonly x: number; readonly y: number } {
  const view = window.contentView.children.find(
    (child) => child instanceof WebContentsView && child.webContents === page,
  );
  // A page that is not among the window's child views counts as starting at the window's corner.
  return view?.getBounds() ?? { x: 0, y: 0 };
}

/** Gives a page's text fields their menu, and selected text that of copying; Electron shows none by itself. */
export function offerTextMenu(page: WebContents, { t }: Pick<MainTexts, 't'>): void {
  page.on('context-menu', (_event, params) => {
    const { dictionarySuggestions, editFlags, isEditable, menuSourceType, selectionText, x, y } = params;
    const window = BrowserWindow.fromWebContents(page);
    if (!window || (!isEditable && selectionText.trim() === '')) return;
    const corrections = dictionarySuggestions.map((word): MenuItemConstructorOptions => ({
      label: word,
      click: () => page.replaceMisspelling(word),
    }));
    // Added only below suggestions, or the menu would open with a stray line.
    if (corrections.length > 0) corrections.push({ type: 'separator' });
    const { canCopy, canCut, canPaste } = editFlags;
    const copy = { label: t('system.textMenu.copy'), enabled: canCopy, click: () => page.copy() };
    const ofField = [
      ...corrections,
      { label: t('system.textMenu.cut'), enabled: canCut, click: () => page.cut() },
      copy,
      { label: t('system.textMenu.paste'), enabled: canPaste, click: () => page.paste() },
    ];
    // The click is measured from the page, the popup from the window: a view at x 300 clicked at
    // 20 needs 320.
    const origin = originOf(page, window);
    const place = { x: origin.x + x, y: origin.y + y };
    Menu.buildFromTemplate(isEditable ? ofField : [copy]).popup({ window, ...place, sourceType: menuSourceType });
  });
}
