import { expect, test } from 'vitest';
import { startTexts, translate } from '../../kit/texts/texts';
import { itemOf } from '../testing/items';
import { rowOf } from './itemRow';

startTexts();

test.each([
  ['Arbeitsblatt', 'pdf', 'pdf', 'PDF', 'PDF'],
  ['Foto.JPEG', undefined, 'img', 'JPEG', 'Bild'],
  ['Bericht', 'odt', 'doc', 'DOC', 'Word'],
  ['server.key', undefined, 'neutral', 'KEY', 'KEY'],
  ['README.markdown', 'markdown', 'neutral', 'MARK', 'MARKDOWN'],
  // The end of a sentence is no extension.
  ['Kapitel 2.1 Netze', undefined, 'neutral', undefined, 'Datei'],
])('the file %s (%s) is shown as %s, %s, %s', (title, mimeType, tile, ext, typeLabel) => {
  const item = itemOf('1', 'file', title, mimeType === undefined ? {} : { mimeType });
  expect(rowOf(item, {}, translate)).toMatchObject({ tile, ext, typeLabel, changed: '—', size: '—', disabled: false });
});

test.each([
  ['webr', 'Subnetzrechner', 'link', 'Link'],
  ['webr', 'Zum UNTERRICHTSGEBÄUDE', 'blackboard', 'DazadUrere 3R'],
  ['3dspace', 'Foyer', 'school', 'DazadUrere 3R'],
  ['sess', 'Praxistag', 'calendar', 'Sitzung'],
] as const)('an item of type %s called "%s" has the icon %s', (type, title, icon, typeLabel) => {
  expect(rowOf(itemOf('1', type, title), {}, translate)).toMatchObject({ icon, typeLabel });
});

test('what the platform does not open cannot be opened here', () => {
  expect(rowOf(itemOf('gen_4', 'tst', 'Test'), {}, translate).disabled).toBe(true);
  expect(rowOf(itemOf('4', 'tst', 'Test', { locked: true }), {}, translate).disabled).toBe(true);
});
