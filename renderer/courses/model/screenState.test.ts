import { expect, test } from 'vitest';
import { atStart, levelToggled, navigated, selected, selectedId } from './screenState';

const step = (refId: string) => ({ refId, title: refId, type: 'fold' as const });

test('another level starts with its own search and order, and the tree shows the way to it', () => {
  const looked = {
    ...atStart,
    path: [step('1')],
    query: 'netz',
    order: 'date-desc',
    onlyNew: true,
    view: 'grid',
  } as const;
  expect(navigated(looked, [step('1'), step('2')])).toMatchObject({
    query: '',
    order: 'name-asc',
    onlyNew: false,
    view: 'grid',
    expanded: new Set(['1', '1/2']),
  });
  expect(navigated(looked, [step('1')]).query).toBe('netz');
});

test('a course that stands in several places of the tree is unfolded in one', () => {
  const [one, two] = [step('1'), step('2')];
  const opened = navigated(navigated(atStart, [one, two]), [two]);
  expect([...levelToggled(opened, [one]).expanded]).toEqual(['1/2', '2']);
});

test('each level remembers what was chosen on it', () => {
  const there = selected(navigated(atStart, [step('1')]), '9', true);
  const elsewhere = navigated(there, [step('2')]);
  expect([there.drawerOpen, elsewhere.drawerOpen]).toEqual([true, false]);
  expect([selectedId(there), selectedId(elsewhere), selectedId(navigated(elsewhere, [step('1')]))]).toEqual([
    '9',
    undefined,
    '9',
  ]);
});
