import { Menu, type BrowserWindow, type MenuItemConstructorOptions } from 'electron';
import type { MainTexts } from '../../texts';

/** Gives the text fields of a window's page their menu; Electron shows none by itself. */
export function offerTextMenu(window: BrowserWindow, { t }: Pick<MainTexts, 't'>): void {
  const page = window.webContents;
  page.on('context-menu', (_event, { dictionarySuggestions, editFlags, isEditable, menuSourceType, x, y }) => {
    if (!isEditable) return;
    const corrections = dictionarySuggestions.map((word): MenuItemConstructorOptions => ({
      label: word,
      click: () => page.replaceMisspelling(word),
    }));
    if (corrections.length > 0) corrections.push({ type: 'separator' });
    const { canCopy, canCut, canPaste } = editFlags;
    Menu.buildFromTemplate([
      ...corrections,
      { label: t('system.textMenu.cut'), enabled: canCut, click: () => page.cut() },
      { label: t('system.textMenu.copy'), enabled: canCopy, click: () => page.copy() },
      { label: t('system.textMenu.paste'), enabled: canPaste, click: () => page.paste() },
    ]).popup({ window, x, y, sourceType: menuSourceType });
  });
}
