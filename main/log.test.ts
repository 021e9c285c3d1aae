import { expect, test } from 'vitest';
import { withoutHome } from './log';

test('the log does not name whose computer it is', () => {
  const home = 'C:\\Users\\amira';
  const failure = `EBUSY: resource busy or locked, rename '${home}\\a.json' -> '${home}\\b.json'`;
  expect(withoutHome(failure, home)).toBe("EBUSY: resource busy or locked, rename '~\\a.json' -> '~\\b.json'");
});
