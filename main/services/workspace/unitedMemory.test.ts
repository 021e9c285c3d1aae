import { expect, test } from 'vitest';
import { emptyAccountRecord } from './accountRecord';
import { unitedMemory } from './unitedMemory';

const record = emptyAccountRecord;
const completed = { state: 'completed', at: 5 } as const;

test('nothing that either file remembers of an account is lost', () => {
  const { accounts } = unitedMemory(
    {
      format: 1,
      accounts: {
        '1': { ...record, mailFavorites: ['7'] },
        '2': {
          ...record,
          daily: { ...record.daily, city: 'berlin' },
          reportNumber: { week: '2026-12-07', number: '14' },
          mailFavorites: ['7', '8'],
          reportLinesDeclined: ['2026-12-08'],
        },
      },
    },
    {
      format: 1,
      accounts: {
        '2': {
          ...record,
          reportNumber: { week: '2026-12-14', number: '15' },
          mailFavorites: ['8', '9'],
          reportLinesDeclined: ['2026-12-01'],
          onboarding: completed,
        },
        '3': { ...record, onboarding: completed },
      },
    },
  );
  expect(accounts).toEqual({
    '1': { ...record, mailFavorites: ['7'] },
    '2': {
      ...record,
      daily: { ...record.daily, city: 'berlin' },
      reportNumber: { week: '2026-12-14', number: '15' },
      mailFavorites: ['7', '8', '9'],
      reportLinesDeclined: ['2026-12-01', '2026-12-08'],
      onboarding: completed,
    },
    '3': { ...record, onboarding: completed },
  });
});
