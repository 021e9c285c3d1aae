/*
 * Flattens the nested text tree into dotted keys with their language pairs, then checks that list
 * for blank translations, differing placeholders and unpaired plurals. Each check gathers the
 * offenders and compares them with an empty list, so a failure shows which entries are at fault.
 */
import { describe, expect, it } from 'vitest';
import type { Text, Texts } from './form';
import { helpArticles } from './helpArticles';
import { helpTours } from './helpTours';
import { texts } from './texts';

const isText = (entry: Text | Texts): entry is Text => Array.isArray(entry);

/**
 * Carries the path down the recursion, so checking inside checkRefused of today becomes
 * today.checkRefused.checking. An empty group adds no rows.
 */
const allTexts = (tree: Texts, path = ''): readonly (readonly [key: string, text: Text])[] =>
  Object.entries(tree).flatMap(([key, entry]) =>
    isText(entry) ? [[path + key, entry] as const] : allTexts(entry, `${path}${key}.`),
  );

/**
 * Duplicates and order are dropped, so German and English may place or repeat values differently:
 * "{{day}} {{date}}" gives "{{date}},{{day}}". Text without placeholders gives an empty string,
 * because match returns null and a Set accepts that.
 */
const placeholders = (text: string): string => [...new Set(text.match(/\{\{\w+\}\}/g))].sort().join();

describe('the texts', () => {
  // Help articles and tours are not part of the main tree, so they are merged in here to be
  // checked too.
  const all = allTexts({ ...texts, helpArticles, helpTours });

  it('say everything in both languages, with the same values put in', () => {
    const uneven = all.filter(
      ([, [german, english]]) =>
        german.trim() === '' || english.trim() === '' || placeholders(german) !== placeholders(english),
    );
    expect(uneven).toEqual([]);
  });

  it('have a singular for every plural, and the other way round', () => {
    const keys = new Set(all.map(([key]) => key));
    const lone = [...keys].filter((key) => {
      // roleMail.withheld_one splits into the base roleMail.withheld and the form one, so
      // roleMail.withheld_other must exist and a bare roleMail.withheld must not. Other keys leave
      // base undefined and pass.
      const [, base, form] = /^(.*)_(one|other)$/.exec(key) ?? [];
      return base !== undefined && (keys.has(base) || !keys.has(`${base}_${form === 'one' ? 'other' : 'one'}`));
    });
    expect(lone).toEqual([]);
  });
});
