import { isDeepStrictEqual } from 'node:util';
import { allOf, united } from '../../storage/united';
import { emptyAccountRecord, limits, type AccountRecord } from './accountRecord';
import { declinedDays, type AccountDocument } from './readRecord';

/** What the newer record was never told comes from the earlier one; stars and declined days are those of both. */
function unitedRecord(earlier: AccountRecord, newer: AccountRecord): AccountRecord {
  const told = Object.entries(newer).filter(
    ([name, value]) => !isDeepStrictEqual(value, emptyAccountRecord[name as keyof AccountRecord]),
  );
  return {
    ...earlier,
    ...Object.fromEntries(told),
    mailFavorites: allOf(earlier.mailFavorites, newer.mailFavorites).slice(-limits.mailFavorites),
    reportLinesDeclined: declinedDays([...earlier.reportLinesDeclined, ...newer.reportLinesDeclined]),
  };
}

export const unitedMemory = (earlier: AccountDocument, newer: AccountDocument): AccountDocument => ({
  format: 1,
  accounts: united(earlier.accounts, newer.accounts, unitedRecord),
});
