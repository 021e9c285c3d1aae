import type { AppErrorReason, ErrorCode, IpcFailure } from '../../../bridge';
import type { TextKey } from '../../../texts';
import { translate } from './texts';

type Failure = Pick<IpcFailure, 'code' | 'reason' | 'ecampusMessage'>;

const ofCode: Readonly<Record<ErrorCode, TextKey>> = {
  'session-expired': 'errors.sessionExpired',
  'session-changed': 'errors.sessionChanged',
  offline: 'errors.offline',
  'ecampus-unavailable': 'errors.unavailable',
  refused: 'errors.refused',
  'invalid-input': 'errors.invalidInput',
  'not-found': 'errors.notFound',
  forbidden: 'errors.forbidden',
  cancelled: 'errors.cancelled',
  'account-mismatch': 'errors.accountMismatch',
  'update-required': 'errors.updateRequired',
  unknown: 'errors.unknown',
};

const ofReason: Readonly<Record<AppErrorReason, TextKey>> = {
  'outlook-reconnect': 'outlook.state.reconnect',
  'outlook-consent': 'outlook.state.consent-required',
  unconfirmed: 'errors.reason.unconfirmed',
  'not-kept': 'errors.reason.notKept',
  'report-changed': 'errors.reason.reportChanged',
  'report-closed': 'errors.reason.reportClosed',
  'mail-attachments-too-large': 'errors.reason.mailAttachmentsTooLarge',
  'schedule-too-large': 'errors.reason.scheduleTooLarge',
  'schedule-not-pdf': 'errors.reason.scheduleNotPdf',
  'schedule-unreadable': 'errors.reason.scheduleUnreadable',
  'schedule-timeout': 'errors.reason.scheduleTimeout',
  'schedule-not-a-plan': 'errors.reason.scheduleNotAPlan',
  'learnspace-missing': 'errors.reason.learnspaceMissing',
  'zuz-chat-unavailable': 'errors.reason.zuzChatUnavailable',
  'zuz-chat-consent': 'errors.reason.zuzChatConsent',
  'zuz-chat-signin': 'errors.reason.zuzChatSignin',
  'zuz-chat-busy': 'errors.reason.zuzChatBusy',
  'zuz-chat-too-long': 'errors.reason.zuzChatTooLong',
  'zuz-chat-interrupted': 'errors.reason.zuzChatInterrupted',
  'zuz-chat-files-off': 'errors.reason.zuzChatFilesOff',
  'zuz-chat-file-type': 'errors.reason.zuzChatFileType',
  'zuz-chat-file-mismatch': 'errors.reason.zuzChatFileMismatch',
  'zuz-chat-file-too-large': 'errors.reason.zuzChatFileTooLarge',
  'zuz-chat-file-empty': 'errors.reason.zuzChatFileEmpty',
  'zuz-chat-files-too-large': 'errors.reason.zuzChatFilesTooLarge',
  'zuz-chat-files-many': 'errors.reason.zuzChatFilesMany',
  'zuz-chat-file-gone': 'errors.reason.zuzChatFileGone',
  'zuz-chat-file-changed': 'errors.reason.zuzChatFileChanged',
  'zuz-chat-file-unreadable': 'errors.reason.zuzChatFileUnreadable',
  'zuz-chat-file-not-file': 'errors.reason.zuzChatFileNotFile',
  'exam-busy': 'errors.reason.examBusy',
  'exam-stale': 'errors.reason.examStale',
  'practice-unavailable': 'errors.reason.practiceUnavailable',
  'practice-unprepared': 'errors.reason.practiceUnprepared',
  'practice-empty': 'errors.reason.practiceEmpty',
  'members-unavailable': 'errors.reason.membersUnavailable',
  'role-mail-unavailable': 'errors.reason.roleMailUnavailable',
  'role-recipient-expired': 'errors.reason.roleRecipientExpired',
  'role-recipient-unresolved': 'errors.reason.roleRecipientUnresolved',
  'berichtsheft-download-unavailable': 'errors.reason.berichtsheftDownloadUnavailable',
  'berichtsheft-download-unexpected': 'errors.reason.berichtsheftDownloadUnexpected',
  'berichtsheft-download-too-large': 'errors.reason.berichtsheftDownloadTooLarge',
};

const ofChatCode: Partial<Readonly<Record<ErrorCode, TextKey>>> = {
  offline: 'chatgpt.errors.offline',
  'ecampus-unavailable': 'chatgpt.errors.unavailable',
  forbidden: 'chatgpt.errors.forbidden',
  'not-found': 'chatgpt.errors.notFound',
};

const ofFile: Partial<Readonly<Record<AppErrorReason, TextKey>>> = {
  'zuz-chat-files-off': 'errors.fileReason.filesOff',
  'zuz-chat-file-type': 'errors.fileReason.type',
  'zuz-chat-file-mismatch': 'errors.fileReason.mismatch',
  'zuz-chat-file-too-large': 'errors.fileReason.tooLarge',
  'zuz-chat-file-empty': 'errors.fileReason.empty',
  'zuz-chat-files-many': 'errors.fileReason.many',
  'zuz-chat-file-gone': 'errors.fileReason.gone',
  'zuz-chat-file-changed': 'errors.fileReason.changed',
  'zuz-chat-file-unreadable': 'errors.fileReason.unreadable',
  'zuz-chat-file-not-file': 'errors.fileReason.notFile',
};

/** What a table says for a word; a word that it does not know has no text. */
const known = (table: Readonly<Partial<Record<string, TextKey>>>, word: string | undefined): TextKey | undefined =>
  word === undefined ? undefined : table[word];

const longest = 300;

/** The platform's own words, short enough for a message. */
function platformWords(message = ''): string {
  const words = message.replace(/\s+/g, ' ').trim();
  return words.length > longest ? `${words.slice(0, longest - 1)}…` : words;
}

function refusedText(failure: Failure, plain: TextKey, withWords: TextKey): string {
  const message = platformWords(failure.ecampusMessage);
  return message ? translate(withWords, { message }) : translate(plain);
}

/** One sentence for a person about a failed answer. */
export function errorText(failure: Failure): string {
  const reason = known(ofReason, failure.reason);
  if (reason) return translate(reason);
  if (failure.code === 'refused') return refusedText(failure, 'errors.refused', 'errors.refusedWith');
  return translate(known(ofCode, failure.code) ?? 'errors.unknown');
}

/** The same for an answer of ZUZ ChatGPT. */
export function zuzChatErrorText(failure: Failure): string {
  if (known(ofReason, failure.reason)) return errorText(failure);
  if (failure.code === 'refused') return refusedText(failure, 'chatgpt.errors.refused', 'chatgpt.errors.refusedWith');
  const own = known(ofChatCode, failure.code);
  return own ? translate(own) : errorText(failure);
}

/** Why the chat did not take a file, as a phrase to stand after its name. */
export const fileReasonText = (reason: AppErrorReason | undefined): string =>
  translate(known(ofFile, reason) ?? 'errors.fileReason.unreadable');
