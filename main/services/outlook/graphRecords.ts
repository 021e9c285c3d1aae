import { drawableText } from '../../../bridge/drawableText';
import type { OutlookAttachment, OutlookFolder, OutlookMessage } from '../../../bridge/outlook';
import { withoutDirectionSigns } from '../../ecampus/values';
import { fieldsOf, listOf, taken, type Fields } from '../values';
import { graphId } from './guards';

// What Graph answers, as the window knows it.

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');
/** Names, addresses and subjects, as they seem to be; only a whole text may need signs that turn its direction. */
const labelOf = (value: unknown): string => drawableText(withoutDirectionSigns(textOf(value)));
const countOf = (value: unknown): number => (typeof value === 'number' ? value : 0);

export const folderOf = (record: Fields, kind: OutlookFolder['kind']): OutlookFolder => ({
  id: graphId(record['id']),
  name: textOf(record['displayName']),
  unread: countOf(record['unreadItemCount']),
  total: countOf(record['totalItemCount']),
  kind,
});

const addressIn = (person: unknown): Fields => fieldsOf(fieldsOf(person)?.['emailAddress']) ?? {};

const recipientsOf = (value: unknown): readonly string[] =>
  taken(listOf(value) ?? [], (person) => labelOf(addressIn(person)['address']) || undefined);

/** A message without its text, which has to be cleaned first. */
export function messageOf(record: Fields): OutlookMessage {
  const sender = addressIn(record['from']);
  const draft = record['isDraft'] === true;
  return {
    id: graphId(record['id']),
    folderId: graphId(record['parentFolderId']),
    subject: labelOf(record['subject']),
    from: labelOf(sender['name']) || labelOf(sender['address']),
    fromAddress: labelOf(sender['address']),
    date: textOf(record['receivedDateTime']) || textOf(record['createdDateTime']),
    read: record['isRead'] === true,
    draft,
    hasAttachments: record['hasAttachments'] === true,
    preview: drawableText(textOf(record['bodyPreview'])),
    to: recipientsOf(record['toRecipients']),
    cc: recipientsOf(record['ccRecipients']),
    bcc: draft ? recipientsOf(record['bccRecipients']) : [],
  };
}

export interface MailBody {
  readonly isHtml: boolean;
  readonly content: string;
}

export function bodyOf(record: Fields): MailBody | undefined {
  const body = fieldsOf(record['body']);
  return body && { isHtml: textOf(body['contentType']).toLowerCase() === 'html', content: textOf(body['content']) };
}

/** Logos of signatures come as files too. A photo is larger, and the text doesn't show it. */
const smallPicture = 60_000;

/** The file that an attachment is; nothing for attached mails, links, and small pictures of the text. */
export function attachmentOf(value: unknown): OutlookAttachment | undefined {
  const record = fieldsOf(value) ?? {};
  if (record['@odata.type'] !== '#microsoft.graph.fileAttachment') return undefined;
  const [type, size] = [textOf(record['contentType']), countOf(record['size'])];
  if (record['isInline'] === true && type.startsWith('image/') && size < smallPicture) return undefined;
  return { id: graphId(record['id']), name: labelOf(record['name']), size, type };
}
