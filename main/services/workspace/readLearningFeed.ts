/*
 * Reads the learning feed's part of a stored record: a baseline, and the revisions opened for each
 * day. The two are read apart from each other, so damage to one does not cost the other.
 */
import { isDayKey } from '../../../bridge/navigation';
import { entriesOf, fieldsOf, isTime, textLike } from '../values';
import { limits, type LearningFeedRecord } from './accountRecord';

const isRevision = textLike(/^[0-9a-f]{64}$/);
const isTimestamp = textLike(/^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}\.\d{3}Z$/);

export function learningFeed(value: unknown): LearningFeedRecord {
  const fields = fieldsOf(value);
  const { at, catalogUpdatedAt, keys } = fieldsOf(fields?.['baseline']) ?? {};
  // The pattern alone would let month 13 through; Date.parse answers NaN for it. One unfit value
  // makes the whole baseline null.
  const hasBaseline =
    isTime(at) && isTimestamp(catalogUpdatedAt) && !Number.isNaN(Date.parse(catalogUpdatedAt)) && Array.isArray(keys);
  // Keys are filtered before the cut, so unfit ones take up no room, and the first ones stay.
  return {
    baseline: hasBaseline ? { at, catalogUpdatedAt, keys: keys.filter(isDayKey).slice(0, limits.feedKeys) } : null,
    opened: entriesOf(fields?.['opened'], isDayKey, openedDay, limits.feedOpened),
  };
}

function openedRevision(value: unknown): { readonly revision: string; readonly at: number } | undefined {
  const { revision, at } = fieldsOf(value) ?? {};
  return isRevision(revision) && isTime(at) ? { revision, at } : undefined;
}

function openedDay(value: unknown): LearningFeedRecord['opened'][string] | undefined {
  const fields = fieldsOf(value);
  const summary = openedRevision(fields?.['summary']);
  const trainer = openedRevision(fields?.['trainer']);
  // A day stays while one of its two parts is readable; the unreadable part is left out.
  return summary || trainer ? { ...(summary ? { summary } : {}), ...(trainer ? { trainer } : {}) } : undefined;
}
