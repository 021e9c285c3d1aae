import { expect, test } from 'vitest';
import { MainTexts } from './texts';

test('texts follow the window’s language at once, and tell whoever shows them', () => {
  const texts = new MainTexts();
  const shown: string[] = [texts.t('tray.open')];
  const stop = texts.onLanguageChanged((language) => shown.push(language, texts.t('tray.open')));
  texts.setLanguage('de');
  texts.setLanguage('en');
  stop();
  texts.setLanguage('de');
  expect(shown).toEqual(['Tovilo öffnen', 'en', 'Open Tovilo']);
  expect(texts.language).toBe('de');
});
