import { expect, test } from 'vitest';
import { reportDifferences, reportWeekForDay, sameText, type ReportDraft } from './berichtsheft';

const week = (requestId: string, periodStart: string, periodEnd: string, edit?: true) => ({
  requestId,
  periodStart,
  periodEnd,
  actions: edit ? { edit } : {},
});
const first = week('1', '2026-03-02', '2026-03-06');
const second = week('2', '2026-03-09', '2026-03-13', true);
const secondLocked = week('2', '2026-03-09', '2026-03-13');
const corrected = week('3', '2026-03-02', '2026-03-06', true);
const alsoOpen = week('4', '2026-03-05', '2026-03-10', true);

test.each([
  ['the week that holds it', [first, second], '2026-03-06', first],
  ['none on a weekend', [first, second], '2026-03-07', undefined],
  ['the row of a week that can be edited', [secondLocked, second], '2026-03-09', second],
  ['the one that can be edited', [first, corrected], '2026-03-02', corrected],
  ['none where two can be edited', [first, corrected, alsoOpen], '2026-03-05', undefined],
  ['none where two are locked', [first, { ...first, requestId: '9' }], '2026-03-02', undefined],
])("a day's report is in %s", (_what, weeks, day, expected) => {
  expect(reportWeekForDay(weeks, day)).toBe(expected);
});

test.each([
  ['1,5', '1.50', true],
  ['Zeile 1\r\nZeile 2', 'Zeile 1\nZeile 2 ', true],
  ['Zeile 1 Zeile 2', 'Zeile 1\nZeile 2', false],
  ['ArrayList< String> und i < 10', 'ArrayList<String>\u00a0und  i < 10', true],
  ['Netz plan', 'Netzplan', false],
  ['8', '8 Stunden', false],
  ['', '0', false],
])('%j says the same as %j: %s', (stored, typed, same) => {
  expect(sameText(stored, typed)).toBe(same);
});

test('a week that has grown or shrunk is seen only where nothing was written in the new places', () => {
  const weekWith = (...days: readonly (readonly string[])[]): ReportDraft => ({
    number: '7',
    section: 'Netze',
    external: false,
    remarks: '',
    days: days.map((lines, at) => ({ date: `2026-03-0${at + 2}`, lines, hours: at === 0 ? '8' : '' })),
  });
  expect(reportDifferences(weekWith(['Eins']), weekWith(['Eins', ''], ['']))).toBeUndefined();
  const grown = { ...weekWith(['Eins', 'Zwei'], [''], ['Drei']), external: true };
  const places = { fields: ['external'], days: ['2026-03-02', '2026-03-04'] };
  expect(reportDifferences(weekWith(['Eins']), grown)).toEqual(places);
  expect(reportDifferences(grown, weekWith(['Eins']))).toEqual(places);
});
