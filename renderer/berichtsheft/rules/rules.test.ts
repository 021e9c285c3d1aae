/*
 * Checks the report rules together on one sample week, from reading hours to telling automatic
 * values from the trainee's own. Small builders make drafts, sources and plan entries, so a test
 * names only what matters to it. Several tests chain the rules as a caller would: defaults, then a
 * fill, then a diff against the saved week. No state is shared between tests beyond the constant
 * dates.
 */
import { expect, test } from 'vitest';
import type { ReportFillDay, ReportFillSources } from '../../../bridge/berichtsheft';
import type { ClassSchedule } from '../../../bridge/plan';
import { contentCompleteness } from './completeness';
import {
  applyReportDefaults,
  daysLeftEmpty,
  emptiedLines,
  internshipDays,
  mergeReportDefaults,
  reportDaysOff,
  standingDefaults,
  standingLines,
  suggestReportSection,
  withReportDefaults,
} from './defaults';
import { afterSaving, diffOf, type DraftDay, type ReportDraft } from './draft';
import { fillReport, nextReportNumber } from './fillReport';
import { fullWeek, hoursGaps, hoursUnset, hoursValue, isHours, typedHours, weekHours, withZeroHours } from './hours';

/** The week from Monday, March 2nd 2026. */
const dates = ['2026-03-02', '2026-03-03', '2026-03-04', '2026-03-05', '2026-03-06', '2026-03-07', '2026-03-08'];
/**
 * The gap passes over Friday, which the tests write out as '2026-03-06'.
 */
const [monday = '', tuesday = '', wednesday = '', thursday = '', , saturday = ''] = dates;

/**
 * Unless told otherwise, a day has three empty lines and no hours, so a fill may take it.
 */
const day = (date: string, lines: readonly string[] = ['', '', ''], hours = ''): DraftDay => ({ date, lines, hours });

/**
 * Days are matched by date and put in the order of the week. A day given with a date outside it
 * would be dropped without notice.
 */
const draftWith = (days: readonly DraftDay[] = [], more: Partial<ReportDraft> = {}): ReportDraft => ({
  number: '',
  section: '',
  external: false,
  remarks: '',
  days: dates.map((date) => days.find((each) => each.date === date) ?? day(date)),
  ...more,
});

/**
 * Two lines for a form of three, so that filling has to pad the last one.
 */
const found = (date: string, lines = ['Subnetze', 'Labor'], more: Partial<ReportFillDay> = {}): ReportFillDay => ({
  date,
  status: 'found',
  lines,
  moduleCode: null,
  moduleName: 'Netze',
  ...more,
});

const sources = (days: readonly ReportFillDay[], previousNumber: string | null = null): ReportFillSources => ({
  available: true,
  days,
  previousNumber,
});

/**
 * Undefined means no limit to fits.
 */
const anyLength = () => undefined;

const row = (from: string, to: string, title: string, kind: ClassSchedule['entries'][number]['kind'] = 'module') => ({
  from,
  to,
  code: title,
  title,
  kind,
});

// The columns are the text, whether it is a number, its value, and whether it counts as unset.
// Empty text is unset without being a number, '0.00' is both, and 'acht' is neither, so a fill
// would not overwrite it.
test.each([
  ['7,5', true, 7.5, false],
  [' 10 ', true, 10, false],
  ['0.00', true, 0, true],
  ['', false, 0, true],
  ['acht', false, 0, false],
  ['7.', false, 0, false],
  ['-3', false, 0, false],
])('hours "%s": a number %s, worth %d, still unset %s', (text, number, value, unset) => {
  expect([isHours(text), hoursValue(text), hoursUnset(text)]).toEqual([number, value, unset]);
});

test('the week adds up its hours and knows what a full one is and which are missing', () => {
  const { days } = draftWith([day(monday, [], '10'), day(tuesday, [], typedHours('7,5')), day(wednesday, [], 'x')]);
  // 10 + 7.5 + 0.1 + 0.2, with 'x' counting as 0. The comparison is exact, so it relies on
  // weekHours rounding to hundredths.
  expect(weekHours([...days, day('2026-03-09', [], '0.1'), day('2026-03-10', [], '0.2')])).toBe(17.8);
  expect([fullWeek(days, false), fullWeek(days, true)]).toMatchObject([{ full: 50 }, { full: 40, unit: 'hours' }]);
  // Zeros alone do not show that the week has been started, so no full week is given to measure
  // against.
  expect(fullWeek([day(monday, [], '0')], false)).toBeUndefined();
  expect(hoursGaps(days)).toEqual({ empty: dates.slice(3), invalid: [wednesday] });
  // Only blank hours become '0'. The 'x' on Wednesday stays invalid, since replacing it would lose
  // what was typed.
  expect(hoursGaps(withZeroHours(days))).toEqual({ empty: [], invalid: [wednesday] });
});

test('only what differs is sent: all lines of a day, or its hours', () => {
  const saved = draftWith([day(monday, ['A', 'B', ''], '10')], { section: 'Netze' });
  const draft = draftWith([day(monday, ['A', 'C', 'D'], '10'), day(tuesday, ['', '', ''], '0')], { external: true });
  // The five are the section, external, two lines on Monday and the hours on Tuesday. Monday sends
  // all three lines though only two differ, and leaves out its equal hours.
  expect(diffOf(saved, draft)).toEqual({
    count: 5,
    changes: {
      section: '',
      external: true,
      days: [
        { date: monday, lines: ['A', 'C', 'D'] },
        { date: tuesday, hours: '0' },
      ],
    },
  });
  // Copying the days defeats the shortcut for identical objects, so the values themselves have to
  // be compared.
  expect(diffOf(saved, { ...saved, days: saved.days.map((each) => ({ ...each })) })).toEqual({ count: 0, changes: {} });
});

test('what was written while the week was saved stays a change, and so does the blank before the next word', () => {
  // Three states of one week: what was sent, what the platform stored, and what the form holds by
  // the time the answer comes. The platform's copy lost the final blank and has a point in the
  // hours.
  const sent = draftWith([day(monday, ['Subnetze und ', 'Labor', ''], '7,5')], { remarks: 'Alt' });
  const stored = draftWith([day(monday, ['Subnetze und', 'Labor', ''], '7.5')], { remarks: 'Alt' });
  const now = draftWith([day(monday, ['Subnetze und ', 'Labor', 'Neu'], '7,5')], { remarks: 'Neu' });
  const { saved, draft } = afterSaving(sent, now, stored);
  // The hours were not touched meanwhile, so the stored '7.5' wins over '7,5'. The blank after
  // 'und' survives because the stored text differs from the sent one only by it.
  expect(draft.days[0]).toEqual(day(monday, ['Subnetze und ', 'Labor', 'Neu'], '7.5'));
  // The new third line and the remarks. The blank is no change, as the saved side keeps it too.
  expect(diffOf(saved, draft).count).toBe(2);
});

test('a fill takes only empty days, and says of each what became of it', () => {
  // Tuesday already matches the proposal, Wednesday has text of its own, and Saturday has hours
  // but no lines. The other days are empty.
  const draft = draftWith([
    day(tuesday, ['Subnetze', 'Labor', ''], '0'),
    day(wednesday, ['', 'krank', ''], '0'),
    day(saturday, ['', '', ''], '4'),
  ]);
  const asked = sources(
    [
      found(monday),
      found(tuesday),
      found(wednesday),
      found(thursday, ['1', '2', '3', '4']),
      found('2026-03-06', ['x'.repeat(91)]),
      found(saturday, ['Nachholen'], { declined: true }),
    ],
    '041',
  );
  // The limit of 90 is one short of Friday's line of 91 characters. Asked for by hand, the fill
  // also takes the declined Saturday; Sunday has no source at all.
  const { report, outcome, put } = fillReport(draft, asked, () => 90);
  expect(outcome.days.map(({ result, hours }) => [result, hours])).toEqual([
    ['filled', 'set'],
    ['unchanged', 'set'],
    ['kept', null],
    ['too-many', null],
    ['too-long', null],
    ['filled', 'kept'],
    ['missing', null],
  ]);
  expect(report.days[0]).toEqual(day(monday, ['Subnetze', 'Labor', ''], '10'));
  // toBe asks for the same object, not just an equal one.
  expect(report.days[2]).toBe(draft.days[2]);
  expect([...(put.hours ?? [])]).toEqual([
    [monday, '10'],
    [tuesday, '10'],
  ]);
  // Tuesday is absent: its lines stood there before, and only its hours were put in.
  expect([...(put.lines?.keys() ?? [])]).toEqual([monday, saturday]);
  expect(outcome).toMatchObject({
    number: { result: 'filled', value: '042' },
    section: { result: 'filled', value: 'Netze' },
    // Three lines, two hours, number and section.
    changes: 7,
  });
  // The same call made unasked respects that Saturday was declined.
  expect(fillReport(draft, asked, () => 90, true).outcome.days[5]).toMatchObject({ result: 'declined' });
});

// Four found days leave Friday without a source. In the second case Monday to Wednesday have one
// module, Thursday and Friday another.
test.each([
  ['a weekday is missing', dates.slice(0, 4).map((date) => found(date)), { result: 'unclear', why: 'days' }],
  [
    'two modules',
    dates.slice(0, 5).map((date, at) => found(date, ['x'], { moduleName: at > 2 ? 'Netze' : 'Dienste' })),
    { result: 'unclear', why: 'modules' },
  ],
  ['one module', dates.slice(0, 5).map((date) => found(date)), { result: 'filled', value: 'Netze' }],
])('the section of a filled week when %s', (_, days, section) => {
  expect(fillReport(draftWith(), sources(days), anyLength).outcome).toMatchObject({
    section,
    number: { result: 'unknown' },
  });
  // A section that the trainee wrote stays, whatever the sources say.
  expect(fillReport(draftWith([], { section: 'Eigenes' }), sources(days), anyLength).report.section).toBe('Eigenes');
});

test('a module whose name is too long for the section is left to the trainee', () => {
  const week = sources(dates.slice(0, 5).map((date) => found(date)));
  // 'Netze' has five characters, one more than the section may hold here. Nothing is cut to fit.
  const { report, outcome } = fillReport(draftWith(), week, anyLength, false, { section: 4 });
  expect([report.section, outcome.section]).toEqual(['', { result: 'unclear', why: 'tooLong' }]);
});

test('report numbers go on in their width', () => {
  // '1234567' is refused for its seven digits, and ' 7 ' is trimmed before its width is taken.
  expect(['009', '99', ' 7 ', '1234567', 'A1', null].map(nextReportNumber)).toEqual([
    '010',
    '100',
    '8',
    undefined,
    undefined,
    undefined,
  ]);
});

test('the course plan gives section, days off and internship of a week', () => {
  // The week of the test runs across the end of one module, a holiday and the start of the next;
  // the internship begins only two weeks after it.
  const plan: ClassSchedule = {
    entries: [
      row('2026-02-16', '2026-03-03', 'Dienste'),
      row('2026-03-04', '2026-03-04', ' Frauentag ', 'holiday'),
      row('2026-03-05', '2026-03-20', 'Netze'),
      row('2026-03-23', '2026-04-03', 'Praktikum', 'internship'),
    ],
  };
  // Options come in the order in which the modules first occur within the given dates.
  expect(suggestReportSection(plan, dates)).toEqual({ kind: 'several', options: ['Dienste', 'Netze'] });
  expect(suggestReportSection(plan, ['2026-02-28', monday])).toEqual({ kind: 'one', value: 'Dienste' });
  expect(suggestReportSection(null, dates)).toBeUndefined();
  expect(reportDaysOff(plan, dates)).toEqual([{ date: wednesday, kind: 'holiday', title: 'Frauentag' }]);
  const onSaturday = { entries: [row(saturday, saturday, 'Fest', 'holiday')] };
  // A holiday on a weekend is no day off, because nothing was expected then anyway.
  expect(reportDaysOff(onSaturday, dates)).toEqual([]);
  // March 20th still belongs to the module and the 28th is a Saturday, which leaves the 23rd and
  // 24th.
  expect(internshipDays(plan, ['2026-03-20', '2026-03-23', '2026-03-24', '2026-03-28'])).toBe(2);
});

test('what Tovilo puts in is told apart from what the trainee changes', () => {
  const saved = draftWith([day(tuesday, ['Eigenes', '', ''], '8')]);
  const hint = { value: '007', basis: 'position', position: 7 } as const;
  const daysOff = [tuesday, wednesday].map((date) => ({ date, kind: 'holiday', title: 'Frei' }) as const);
  const { fields, applied } = applyReportDefaults(saved, {
    number: hint,
    section: { kind: 'several', options: ['A', 'B'] },
    daysOff,
  });
  // Several possible sections are left for the trainee to choose from. Tuesday keeps its 8 hours
  // though it is a day off, while blank Wednesday gets '0'.
  expect([fields.number, fields.section, fields.days[1]?.hours, fields.days[2]?.hours]).toEqual(['007', '', '8', '0']);

  const filled = fillReport(fields, sources([found(monday)]), anyLength);
  const all = mergeReportDefaults(applied, filled.put);
  // The trainee's own changes are all differences less those that still stand as they were put in.
  const own = (draft: ReportDraft): number => diffOf(saved, draft).count - standingDefaults(saved, draft, all);
  // The five are the number, Wednesday's hours, and two lines and the hours on Monday. All were
  // put in, so none is the trainee's.
  expect([diffOf(saved, filled.report).count, own(filled.report)]).toEqual([5, 0]);

  const withDay = (next: DraftDay): ReportDraft => ({
    ...filled.report,
    days: filled.report.days.map((each) => (each.date === next.date ? next : each)),
  });
  const oneReplaced = withDay(day(monday, ['Subnetze', 'Werkstatt', ''], '10'));
  // Replacing one proposed line still makes five differences, but only four stand as put in, which
  // leaves one as the trainee's own.
  expect([own(oneReplaced), standingLines(oneReplaced, all)]).toEqual([1, [{ date: monday, count: 1 }]]);
  // A line with just a space counts as emptied too.
  const emptied = withDay(day(monday, ['', ' ', ''], '10'));
  expect(emptiedLines(emptied, all)).toEqual([monday]);
  // What was saved stays when the defaults are put in once more.
  expect(withReportDefaults(saved, { lines: new Map([[tuesday, ['Vorschlag', '', '']]]) })).toEqual(saved);
});

test('a day that the trainee leaves empty is told from one that is not written yet', () => {
  const saved = draftWith([day(monday, ['Subnetze', '', ''], '10'), day(tuesday, ['Labor', '', ''], '10')]);
  // Monday lost its saved text and Tuesday got a new one. From Wednesday on the days are empty
  // with 0 hours, and Saturday has no lines in its form.
  const draft = draftWith([
    day(monday, ['', '', ''], '0'),
    day(tuesday, ['Werkstatt', '', ''], '10'),
    day(wednesday, ['', '', ''], '0'),
    day(thursday, ['', '', ''], '0'),
    day('2026-03-06', ['', '', ''], '0'),
    day(saturday, [], '0'),
  ]);
  // Wednesday has its 0 from Tovilo.
  const typedHours = new Set([thursday, '2026-03-06', saturday]);
  const left = (today: string, applied = {}) => daysLeftEmpty(saved, draft, { applied, typedHours, today });
  // Monday counts because saved text was taken from it, Thursday because its 0 was typed and the
  // day has come. Friday is still ahead, and Wednesday's 0 was not typed.
  expect(left(thursday)).toEqual([monday, thursday]);
  // With the week over, Friday joins. Wednesday counts now because a line proposed for it is gone,
  // whoever set its hours. Saturday stays out, having no lines that could be left empty.
  expect(left('2026-03-08', { lines: new Map([[wednesday, ['Netze']]]) })).toEqual([
    monday,
    wednesday,
    thursday,
    '2026-03-06',
  ]);
});

test('a proposal that equals the saved line does not hide a change elsewhere', () => {
  const saved = draftWith([day(monday, ['Subnetze', 'Labor', ''], '10')]);
  const emptied = draftWith([], { remarks: 'Neu' });
  const { report, put } = fillReport(emptied, sources([found(monday)]), anyLength);
  // The fill restores exactly what was saved, so only the remarks differ. Were the two lines and
  // the hours counted as standing defaults, the result would be 1 - 3 = -2 and the changed remarks
  // would go unnoticed.
  expect(diffOf(saved, report).count - standingDefaults(saved, report, put)).toBe(1);
});

test('days off are not counted among the lines to fill', () => {
  const days = [day(monday, ['A', ' ', ''], '10'), day(tuesday, ['', ''], '0'), day(saturday, [], '')];
  const completeness = contentCompleteness(days, [{ date: tuesday }]);
  // Tuesday's two lines are left out as it is free, so Monday's three are the whole. Hours still
  // count for all three days, and Saturday's are blank.
  expect(completeness).toMatchObject({ freeDays: 1, lines: { filled: 1, fields: 3 }, hours: { set: 2, days: 3 } });
  // Tuesday has no fraction because it is free, Saturday because it has no lines to divide by.
  expect(completeness.days.map(({ fraction }) => fraction)).toEqual([1 / 3, undefined, undefined]);
  expect(contentCompleteness([], []).lines).toEqual({ filled: 0, fields: 0 });
});
