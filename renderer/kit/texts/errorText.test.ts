import { beforeAll, expect, test } from 'vitest';
import { errorText, fileReasonText, zuzChatErrorText } from './errorText';
import { startTexts } from './texts';

beforeAll(startTexts);

const long = 'x'.repeat(400);

test.each([
  [{ code: 'offline', reason: 'exam-stale' }, /^Die Seite der Prüfung hat sich inzwischen geändert/],
  [{ code: 'forbidden', reason: 'outlook-reconnect' }, /^Erneute Microsoft-Anmeldung/],
  [{ code: 'refused', ecampusMessage: ' \n ' }, /^zUdirav hat das nicht angenommen\.$/],
  [{ code: 'refused', ecampusMessage: ' Zu  <spät>\n' }, /: „Zu <spät>“$/],
  [{ code: 'refused', ecampusMessage: long }, /: „x{299}…“$/],
  [{ code: 'ecampus-unavailable' }, /^zUdirav antwortet momentan nicht/],
] as const)('the failure %o has its sentence', (failure, sentence) => {
  expect(errorText(failure)).toMatch(sentence);
});

test.each([
  [{ code: 'refused', ecampusMessage: 'Nein' }, /^ZUZ ChatGPT hat die Anfrage nicht angenommen: „Nein“$/],
  [{ code: 'not-found' }, /^Diese Unterhaltung gibt es/],
  [{ code: 'offline', reason: 'zuz-chat-busy' }, /^Warte, bis/],
  [{ code: 'unknown' }, /^Etwas ist schiefgelaufen/],
] as const)('the chat says %o in its own words', (failure, sentence) => {
  expect(zuzChatErrorText(failure)).toMatch(sentence);
});

test('a file that was refused without a reason of its own could not be read', () => {
  expect(fileReasonText('zuz-chat-file-empty')).toBe('Die Datei ist leer');
  expect(fileReasonText('zuz-chat-files-too-large')).toBe('konnte nicht gelesen werden');
});
