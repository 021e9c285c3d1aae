import { expect, test } from 'vitest';
import { courseOf } from '../testing/items';
import { findCourses } from './courseSearch';
import { contentIcon } from './objects';

test.each([
  ['Netzwerke planen', 'network'],
  ['SQL für Einsteiger', 'database'],
  ['Objektorientiert Programmieren', 'code'],
  ['MySQLite', 'book'],
])('%s has the icon %s', (title, icon) => {
  expect(contentIcon(title, 'book')).toBe(icon);
});

test('a course is found by words from anywhere in what is said of it', () => {
  const courses = [
    courseOf('1', 'Netzwerke', { description: 'Modul LF 3', instructors: ['Katrin Brandt'] }),
    courseOf('2', 'Netzteile', { description: 'Modul LF 4' }),
  ];
  const found = (query: string) => findCourses(courses, query).map(({ id }) => id);
  expect(found(' NETZ  brandt ')).toEqual(['1']);
  expect(found('modul')).toEqual(['1', '2']);
  expect(found('netz schmidt')).toEqual([]);
});
