import {
  isMailAddress,
  longestOutlookSubject,
  outlookFileBytes,
  type OutlookAction,
  type OutlookDraft,
  type OutlookFile,
  type OutlookUpload,
} from '../../../bridge/outlook';
import { fieldsOf, isTime, listOf, taken, textLike } from '../values';
import { bad } from './failures';

// What the window sends: each reader answers it, or fails with what is wrong.

const isGraphId = textLike(/^[\w+=/-]{1,1024}$/);
const isKey = textLike(/^[\w-]{1,100}$/);
const mostRecipients = 100;
const longestText = 500_000;
const longestFileName = 180;

export function graphId(value: unknown): string {
  if (isGraphId(value)) return value;
  throw bad('itemId');
}

export function draftKey(value: unknown): string {
  if (isKey(value)) return value;
  throw bad('draft');
}

export const controlCharacters = (text: string): boolean => /[\u0000-\u001f]/.test(text);

/** Recipients; those that the message had from the start need not look like addresses, nor be few. */
export function addresses(value: unknown, known: ReadonlySet<string> = new Set()): readonly string[] {
  if (!Array.isArray(value)) throw bad('recipients');
  const list = value as readonly unknown[];
  if (list.filter((entry) => !known.has(entry as string)).length > mostRecipients) throw bad('recipients');
  return list.map((entry) => {
    if (typeof entry === 'string' && (known.has(entry) || isMailAddress(entry))) return entry;
    throw bad('address');
  });
}

/** `recipientsOf` answers whom the draft had when the window last got it. */
export function outlookDraft(
  value: unknown,
  recipientsOf: (id: string) => ReadonlySet<string> = () => new Set(),
): OutlookDraft {
  const fields = fieldsOf(value);
  if (!fields) throw bad('draft');
  const { key, revision, subject, html } = fields;
  if (
    !isKey(key) ||
    !isTime(revision) ||
    typeof subject !== 'string' ||
    subject.length > longestOutlookSubject ||
    typeof html !== 'string' ||
    html.length > longestText
  )
    throw bad('draftFields');
  const id = fields['id'] === undefined ? undefined : graphId(fields['id']);
  const known = id === undefined ? undefined : recipientsOf(id);
  const [to = [], cc = [], bcc = []] = ['to', 'cc', 'bcc'].map((field) => addresses(fields[field], known));
  return { key, revision, ...(id === undefined ? {} : { id }), to, cc, bcc, subject, html };
}

export function outlookUpload(value: unknown): OutlookUpload {
  const { key, name, bytes } = fieldsOf(value) ?? {};
  const isNamed =
    typeof name === 'string' &&
    name.trim() !== '' &&
    name.length <= longestFileName &&
    !/[/\\]/.test(name) &&
    !controlCharacters(name);
  if (!isKey(key) || !isNamed || !(bytes instanceof Uint8Array) || bytes.length >= outlookFileBytes)
    throw bad('upload');
  return { key, name, bytes };
}

export const outlookFiles = (value: unknown): readonly OutlookFile[] =>
  taken(listOf(value) ?? [], (file) => {
    const { name, size } = fieldsOf(file) ?? {};
    return typeof name === 'string' && typeof size === 'number' ? { name, size } : undefined;
  });

export function outlookAction(value: unknown): OutlookAction {
  const { kind, read, folderId } = fieldsOf(value) ?? {};
  if (kind === 'read' && typeof read === 'boolean') return { kind, read };
  if (kind === 'move') return { kind, folderId: graphId(folderId) };
  if (kind === 'delete') return { kind };
  throw bad('action');
}
