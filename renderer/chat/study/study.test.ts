/*
 * Checks the way from the class schedule to a study context, from a context to the text of a
 * draft, and from module, exams and conversations to the ordered suggestions. Leads and
 * instructions are compared through the same translate function that the drafts are built with, so
 * rewording them does not break the tests. The heading above the topics is written out and has to
 * follow its text.
 */
import { describe, expect, test } from 'vitest';
import type { ExamRecord } from '../../../bridge/exams';
import type { ClassSchedule } from '../../../bridge/plan';
import { startTexts, translate as t } from '../../kit/texts/texts';
import { dayOverview } from '../../workspace/plan/today';
import { studyContextOf } from '../../workspace/studyContext';
import { chatOf } from '../testing/renderChat';
import { buildStudyDraft, readsAsStudyDraft, studyLead, withStudyAction } from './studyDraft';
import { chatSuggestions } from './suggestions';

// Has to run before the describe blocks, whose bodies call t while the tests are still being
// collected.
startTexts();

// Monday to Friday for two weeks, then the next module.
const schedule: ClassSchedule = {
  entries: [
    { kind: 'module', code: 'N', title: 'Netze  planen', from: '2026-03-02', to: '2026-03-13' },
    { kind: 'module', code: 'L', title: 'Linux', from: '2026-03-16', to: '2026-03-20' },
  ],
};

test.each([
  ['on a class day', '2026-03-04', { module: 'Netze planen', day: { number: 3, total: 10 }, topics: [] }],
  ['on a weekend inside the module', '2026-03-07', { module: 'Netze planen', day: null, topics: [] }],
  ['before a new module', '2026-03-14', null],
  ['before the course', '2026-02-27', null],
])('what is learned %s', (_, day, context) => {
  // Only class days are numbered: the Wednesday of the first week is day 3 of 10. The Saturday
  // after it keeps the module without a day, and the Saturday before the next module gives null.
  // The double space in the title is expected as one.
  expect(studyContextOf(dayOverview(schedule, new Date(`${day}T10:00:00Z`)))).toEqual(context);
});

describe('a study draft', () => {
  const context = { module: 'Netze', day: { number: 3, total: 12 }, topics: [] };
  const lead = studyLead(context, t);
  const review = t('chatgpt.study.prompt.review.today');
  const quiz = t('chatgpt.study.prompt.quiz.today');

  test.each([
    ['as it came', `${lead}\n\n${review}`, `${lead}\n\n${quiz}`],
    ['emptied', ' ', `${lead}\n\n${quiz}`],
    ['with a paragraph of one’s own', `${lead}\n\nBitte kurz.\n\n${review}\n`, `${lead}\n\nBitte kurz.\n\n${quiz}`],
    [
      'with words of one’s own in the instruction',
      `${lead}\n\n${review} Bitte!`,
      `${lead}\n\n${review} Bitte!\n\n${quiz}`,
    ],
    ['without its first sentence', review, quiz],
  ])('%s gets another instruction', (_, draft, expected) => {
    // In the fourth case the words after the instruction keep it from being recognised, so the new
    // one is added behind it instead of replacing it.
    expect(withStudyAction(draft, context, 'quiz', false, t)).toBe(expected);
  });

  test('speaks of the files that are held, and is known by its first sentence', () => {
    const draft = buildStudyDraft({ ...context, topics: ['VLSM', 'NAT'] }, 'explain', true, t);
    // An attached file decides the instruction even though topics are listed: explain.document,
    // not explain.topics.
    expect(draft).toBe(`${lead}\n\nAktuelle Themen:\n- VLSM\n- NAT\n\n${t('chatgpt.study.prompt.explain.document')}`);
    expect(readsAsStudyDraft(`Hallo! ${draft}`, [lead], null)).toBe(true);
    expect(readsAsStudyDraft('Etwas anderes', [lead], null)).toBe(false);
  });
});

describe('suggestions', () => {
  // Without a zone this is local time, like the exam start at 08:00 further down, so that exam has
  // begun two hours ago in whichever zone the tests run.
  const now = new Date('2026-03-04T10:00:00');
  const exam = (days: number, more: Partial<ExamRecord> = {}): ExamRecord => ({
    refId: `${days}`,
    title: 'Klausur',
    moduleName: 'Netze',
    folderRefId: '1',
    infoUrl: '',
    status: 'upcoming',
    examDate: `2026-03-${String(4 + days).padStart(2, '0')}`,
    ...more,
  });
  // The first title is blank, and resume|2 in each expected list shows that such a conversation is
  // passed over.
  const chats = [chatOf('1', ' '), chatOf('2', 'VLSM')];

  test.each<readonly [string, string | null, ExamRecord[], string[]]>([
    ['an exam soon comes first', 'Netze', [exam(9), exam(2)], ['exam|2', 'quiz|Netze', 'explain|Netze', 'resume|2']],
    ['a later one after the module', 'Netze', [exam(5)], ['quiz|Netze', 'explain|Netze', 'exam|5', 'resume|2']],
    ['one too far away not at all', null, [exam(15)], ['resume|2']],
    ['none while one is open', null, [exam(2), exam(0, { status: 'open' })], ['resume|2']],
    [
      'none that has begun since it was read',
      null,
      [exam(0, { info: { start: '2026-03-04T08:00:00' } })],
      ['resume|2'],
    ],
  ])('%s', (_, module, exams, keys) => {
    expect(chatSuggestions({ module, exams, chats, now }).map(({ key }) => key)).toEqual(keys);
  });
});
