/*
 * Checks `withoutHome` with home folders passed in, so the result does not depend on the machine:
 * once in plain paths, once percent-encoded in a file address.
 */
import { expect, test } from 'vitest';
import { withoutHome } from './log';

test('the log does not name whose computer it is', () => {
  const home = 'C:\\Users\\amira';
  const failure = `EBUSY: resource busy or locked, rename '${home}\\a.json' -> '${home}\\b.json'`;
  expect(withoutHome(failure, home)).toBe("EBUSY: resource busy or locked, rename '~\\a.json' -> '~\\b.json'");
  // As a page that does not load is named.
  expect(withoutHome("loading 'file:///C:/Users/Zo%C3%AB/app.html'", 'C:\\Users\\Zoë')).toBe(
    "loading 'file:///~/app.html'",
  );
});
