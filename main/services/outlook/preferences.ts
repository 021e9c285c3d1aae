import { longestOutlookSignature } from '../../../bridge/outlook';
import { AppError } from '../../errors';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { allOf } from '../../storage/united';
import { all, fieldsOf, listOf, textLike } from '../values';
import { bad, OutlookError } from './failures';
import type { SendClaims } from './mailbox';

/** What is kept for one Microsoft account. */
export interface OutlookPreferences {
  readonly signature: string;
  /** Every message whose sending was begun. */
  readonly sends: readonly string[];
}

const none: OutlookPreferences = { signature: '', sends: [] };
const mostSends = 10_000;
const isId = textLike(/^[\w+=/-]{1,1024}$/);

const isSignature = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= longestOutlookSignature;

export function preferencesOf(value: unknown): OutlookPreferences | undefined {
  const { signature, sends: given } = fieldsOf(value) ?? {};
  const sends = all(listOf(given) ?? [undefined], (id) => (isId(id) ? id : undefined));
  return isSignature(signature) && sends && sends.length <= mostSends ? { signature, sends } : undefined;
}

/** A message whose sending was begun in either file is never sent again. */
export const unitedPreferences = (earlier: OutlookPreferences, newer: OutlookPreferences): OutlookPreferences => ({
  signature: newer.signature || earlier.signature,
  sends: allOf(earlier.sends, newer.sends).slice(-mostSends),
});

type PreferencesFile = Pick<SecureJsonFile<OutlookPreferences>, 'read' | 'transaction' | 'update'>;

/** Fails with our own failures as they are, and with one for all that keeps a file from being saved. */
const unless = (failure: 'claimUnsaved' | 'signatureUnsaved') => (thrown: unknown) => {
  throw thrown instanceof AppError ? thrown : new OutlookError('refused', failure, { cause: thrown });
};

/** A message is claimed on disk before it leaves. */
export const sendClaims = (file: PreferencesFile): SendClaims => ({
  claim: (id) =>
    file
      .transaction((known = none) => {
        // Nobody knows what became of it then.
        if (known.sends.includes(id)) throw new OutlookError('refused', 'claimed', { reason: 'unconfirmed' });
        if (known.sends.length >= mostSends) throw new OutlookError('refused', 'claimsFull');
        return { ...known, sends: [...known.sends, id] };
      })
      .catch(unless('claimUnsaved')),
  release: async (id) => {
    await file.update((known) => known && { ...known, sends: known.sends.filter((one) => one !== id) });
  },
});

export const readSignature = async (file: PreferencesFile): Promise<string> => (await file.read())?.signature ?? '';

export async function saveSignature(file: PreferencesFile, signature: unknown): Promise<void> {
  if (!isSignature(signature)) throw bad('signatureLength');
  await file.transaction((known = none) => ({ ...known, signature })).catch(unless('signatureUnsaved'));
}
