/*
 * Turns the chat's JSON answers, taken as unknown, into the typed lists and turns of the bridge.
 * The parsers of whole answers first look for an error in the answer and throw it, then read what
 * they came for. An entry without a usable id is dropped, while a missing text becomes empty and a
 * missing model becomes null. Apart from such an error, only a missing list or an unconfirmed
 * deletion fails the whole answer.
 */
import { drawableText } from '../../../bridge/drawableText';
import type { ZuzChatListedFile, ZuzChatSummary, ZuzChatTurn } from '../../../bridge/chat';
import { AppError } from '../../errors';
import { berlinWallClockMs } from '../berlin';
import { displayTitle } from '../values';
import { isZuzChatType } from './fileTypes';
import { zuzChatIdOf } from './operations';

type Fields = Readonly<Record<string, unknown>>;

/**
 * Null and arrays also have the type object, so both are ruled out by hand before the cast.
 */
export const recordOf = (value: unknown): Fields | undefined =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Fields) : undefined;

const listOf = (value: unknown): readonly unknown[] | undefined => (Array.isArray(value) ? value : undefined);

/**
 * Anything but a list counts as an empty one, and entries that are no records are dropped, so the
 * result can be shorter than the list.
 */
export const recordsIn = (list: unknown): readonly Fields[] =>
  (listOf(list) ?? []).map(recordOf).filter((entry) => entry !== undefined);

const textIn = (value: unknown): string => (typeof value === 'string' ? value : '');

/** Nothing where the text is no JSON. */
export function parsedJson(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return undefined;
  }
}

const longestMessage = 300;
/**
 * A whole run matches at once, so a line break of two characters becomes a single space.
 */
const controls = /[\u0000-\u001f\u007f]+/g;

/** The platform writes its messages for its own page. */
function cleanMessage(message: string): string {
  // Tags become spaces, not nothing, so that 'a<br>b' stays two words. The cut to 300 comes last
  // and so counts only what is left after cleaning.
  const plain = message.replace(/<[^<>]*>/g, ' ').replace(controls, ' ');
  return displayTitle(plain).slice(0, longestMessage);
}

/** The failure that an answer tells of, if it does. */
export function zuzChatErrorOf(json: unknown): AppError | undefined {
  const error = recordOf(json)?.['error'];
  // Null and false mean that there was no error. An empty text or an empty record still counts as
  // a refusal, only without a message.
  if (error === undefined || error === null || error === false) return undefined;
  const message = typeof error === 'string' ? error : textIn(recordOf(error)?.['message']);
  return new AppError('refused', 'ZUZ ChatGPT refused the request.', { ecampusMessage: cleanMessage(message) });
}

function entriesIn(json: unknown, name: 'chats' | 'messages', what: string): readonly Fields[] {
  // The refusal goes first: an answer that tells of an error may have no list, and would otherwise
  // be reported as an unexpected one. An empty list is no failure.
  const refusal = zuzChatErrorOf(json);
  if (refusal) throw refusal;
  const entries = recordOf(json)?.[name];
  if (Array.isArray(entries)) return recordsIn(entries);
  throw new AppError('ecampus-unavailable', `ZUZ ChatGPT answered unexpectedly: no list of ${what}.`);
}

/** A moment that the platform writes as the clocks in Berlin show it. */
export function berlinLocalInstant(text: unknown): string | null {
  const [, year, month, day, hour, minute, second = '0', fraction = ''] =
    /^(\d{4})-(\d\d)-(\d\d)[ T](\d\d):(\d\d)(?::(\d\d)(?:\.(\d{1,6}))?)?$/.exec(textIn(text)) ?? [];
  const at = berlinWallClockMs(Number(year), Number(month), Number(day), Number(hour), Number(minute), Number(second));
  // Only milliseconds are kept of the fraction: '5' is padded to '500', '123456' is cut to '123',
  // and a missing one gives '000'.
  return instantText(at + Number(fraction.slice(0, 3).padEnd(3, '0')));
}

const latestDate = 8.64e15;
/**
 * A Date reaches no further than this on either side of 1970, and toISOString throws beyond it.
 * NaN fails the comparison too and gives null.
 */
const instantText = (at: number): string | null => (Math.abs(at) <= latestDate ? new Date(at).toISOString() : null);

/** The same moment stands in an answer twice: as milliseconds, and for people in Berlin. */
export function instantOf(milliseconds: unknown, text: unknown): string | null {
  // Digits in a text count as a number. Any other text stays a string, fails the check below and
  // leaves the moment to the Berlin text. So does a number of sixteen digits that lies beyond the
  // latest date.
  const stamp =
    typeof milliseconds === 'string' && /^\d{10,16}$/.test(milliseconds) ? Number(milliseconds) : milliseconds;
  return (typeof stamp === 'number' && stamp > 0 ? instantText(stamp) : null) ?? berlinLocalInstant(text);
}

/** The name of a model for people. */
export function modelLabel(model: unknown): string | null {
  // The model comes either as a bare text or as a record with a title; a blank label becomes null.
  const label = typeof model === 'string' ? model : textIn(recordOf(model)?.['title']);
  return label.trim() || null;
}

export function parseZuzChatList(json: unknown): readonly ZuzChatSummary[] {
  return entriesIn(json, 'chats', 'conversations').flatMap(({ id: given, title, ctime, mtime }) => {
    const id = zuzChatIdOf(given);
    if (id === null) return [];
    const times = { createdAt: berlinLocalInstant(ctime), modifiedAt: berlinLocalInstant(mtime) };
    return { id, title: drawableText(displayTitle(textIn(title))), ...times };
  });
}

const mostListedFiles = 20;
const longestName = 255;

export function listedFiles(list: unknown): readonly ZuzChatListedFile[] {
  const files = recordsIn(list).flatMap(({ disposition, filename, mimetype }) => {
    const name = displayTitle(textIn(filename).replace(controls, ' ')).slice(0, longestName);
    if (disposition !== 'attachment' || name === '') return [];
    const mime = textIn(mimetype).toLowerCase();
    // A file with an odd type stays in the list, only without its type.
    return { name, mime: isZuzChatType(mime) ? mime : null };
  });
  // The cut comes after the filter, so that dropped entries take up none of the twenty places.
  return files.slice(0, mostListedFiles);
}

/** The platform lists the newest question first; here the oldest comes first, as it is read. */
export function parseZuzChatMessages(json: unknown): readonly ZuzChatTurn[] {
  return entriesIn(json, 'messages', 'messages')
    .flatMap((message): ZuzChatTurn | [] => {
      const id = zuzChatIdOf(message['id']);
      if (id === null) return [];
      const attachments = listedFiles(message['attachments']);
      return {
        id,
        question: {
          content: textIn(message['content']),
          createdAt: instantOf(message['ctimestampjs'], message['ctime']),
          ...(attachments.length > 0 ? { attachments } : {}),
        },
        answer: answerIn(listOf(message['answers'])?.[0]),
      };
    })
    .reverse();
}

/**
 * An answer without a usable id counts as none, whatever text it holds.
 */
function answerIn(value: unknown): ZuzChatTurn['answer'] {
  const answer = recordOf(value) ?? {};
  const id = zuzChatIdOf(answer['id']);
  if (id === null) return null;
  return {
    id,
    content: textIn(answer['content']),
    createdAt: instantOf(answer['ctimestampjs'], answer['ctime']),
    model: modelLabel(answer['model']),
  };
}

/**
 * A Set compares without converting, so 'TRUE' or 2 is no yes.
 */
const yes: ReadonlySet<unknown> = new Set([true, 1, '1', 'true']);

export function parseZuzChatDeleted(json: unknown): void {
  const refusal = zuzChatErrorOf(json);
  if (refusal) throw refusal;
  if (yes.has(recordOf(json)?.['success'])) return;
  throw new AppError('refused', 'ZUZ ChatGPT did not say it deleted the conversation.');
}
