import { expect, test } from 'vitest';

const files = import.meta.glob<string>('../**/*.css', { query: '?inline', import: 'default', eager: true });

function selectorsOf(rules: CSSRuleList): readonly string[] {
  return [...rules].flatMap((rule) => [
    ...(rule instanceof CSSStyleRule ? rule.selectorText.split(/,(?![^(]*\))/) : []),
    ...('cssRules' in rule ? selectorsOf(rule.cssRules as CSSRuleList) : []),
  ]);
}

test('no style asks every element of the window what it holds', () => {
  const selectors = Object.values(files).flatMap((text) => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(text);
    return selectorsOf(sheet.cssRules);
  });
  const asking = selectors.map((selector) => selector.trim()).filter((selector) => selector.includes(':has('));
  expect(asking).not.toEqual([]);
  // Each text that the browser measures, as a PDF's viewer does, would have it work out all styles anew.
  expect(asking.filter((selector) => /^:(?!is\()/.test(selector))).toEqual([]);
});
