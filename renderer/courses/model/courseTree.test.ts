import { expect, test } from 'vitest';
import type { ContainerContents } from '../../../bridge/courses';
import { courseOf, itemOf } from '../testing/items';
import { buildCourseTree, ownNewFiles, type CourseTreeNode } from './courseTree';

const listed: Readonly<Record<string, ContainerContents>> = {
  '1': {
    items: [itemOf('11', 'fold', 'Übungen'), itemOf('12', 'file', 'Plan'), itemOf('1', 'crs', 'Zum Kurs')],
    capabilities: { members: false },
  },
};

/** "1(11?) 2" for a course 1 with the never opened folder 11, and an empty course 2. */
const drawn = (nodes: readonly CourseTreeNode[]): string =>
  nodes
    .map(({ refId, children }) => refId + (!children ? '?' : children.length > 0 ? `(${drawn(children)})` : ''))
    .join(' ');

const tree = buildCourseTree({
  courses: [courseOf('1', 'Netzwerke'), courseOf('', 'Ohne Seite'), courseOf('2', 'Linux'), courseOf('3', 'FISI 25-A')],
  listed: (refId) => listed[refId],
  stored: {
    '1': [{ refId: '19', title: 'Früher', type: 'fold' }],
    '2': [{ refId: '21', title: 'Dienste', type: 'fold' }],
    '21': [
      { refId: '22', title: 'Web', type: 'fold' },
      { refId: '2', title: 'Zurück', type: 'crs' },
    ],
    '22': [],
  },
  classRefId: '3',
  newFilesBelow: new Map([
    ['2', 3],
    ['21', 2],
  ]),
});

test('the tree joins what was listed now and in earlier visits, the class first and without loops', () => {
  expect(drawn(tree)).toBe('3? 1(11?) 2(21(22))');
  expect(tree[2]?.children?.[0]?.path.map(({ refId }) => refId)).toEqual(['2', '21']);
});

test('an open level leaves to its folders what is new in them', () => {
  const linux = tree[2];
  expect(linux && [ownNewFiles(linux, false), ownNewFiles(linux, true)]).toEqual([3, 1]);
});

test('courses that list each other are no deeper than someone looks', () => {
  const ids = Array.from({ length: 40 }, (_, at) => String(at + 1));
  const ring = ids.map((refId) => ({ refId, title: refId, type: 'crs' as const }));
  const [first] = buildCourseTree({
    courses: ids.map((id) => courseOf(id, id)),
    listed: () => undefined,
    stored: Object.fromEntries(ids.map((id) => [id, ring])),
    classRefId: null,
    newFilesBelow: new Map(),
  });
  const below = first?.children?.[0]?.children;
  expect(below).toHaveLength(38);
  expect(below?.[0]?.path.map(({ refId }) => refId)).toEqual(['1', '2', '3']);
});
