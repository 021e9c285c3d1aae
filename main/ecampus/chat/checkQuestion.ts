/*
 * Holds a question and its files against the setup read from the chat's page and builds the body
 * that goes out. The setup must be ready; then the text, model, context and files are judged in
 * turn. The size of the whole request comes last, as it needs the finished body. The first rule
 * broken throws an AppError, and its reason, where it has one, tells callers which rule it was.
 */
import type { ZuzChatQuestion, ZuzChatReady } from '../../../bridge/chat';
import type { AppErrorReason } from '../../../bridge';
import { AppError } from '../../errors';
import { typeOfName } from './fileTypes';
import type { ZuzChatSetup } from './page';
import { mostFiles, zuzChatAnswerBody, zuzChatAnswerSize, type ChatFileBytes } from './question';

/** A question that the platform would take, exactly as it goes out. */
export interface CheckedQuestion {
  readonly chatId: string | null;
  /** Still without the content of the files. */
  readonly body: string;
  /**
   * The very objects that were given, not copies. ZuzChatClient.ask clears their bytes when it
   * ends, so a checked question with files serves for one ask.
   */
  readonly files: readonly ChatFileBytes[];
  /** In bytes, with all that goes along. */
  readonly size: number;
}

const longestName = 255;
const longestContextMessage = 2_000_000;

function assertTaken(taken: boolean, message: string, reason?: AppErrorReason): asserts taken {
  if (!taken) throw new AppError('invalid-input', message, { reason });
}

export const consentMissing = (): AppError =>
  new AppError('forbidden', 'ZUZ ChatGPT waits for the student to decide on its terms.', {
    reason: 'zuz-chat-consent',
  });

export const filesOff = (): AppError =>
  new AppError('forbidden', 'ZUZ ChatGPT takes no files from this student.', { reason: 'zuz-chat-files-off' });

/**
 * Hands back the availability narrowed to its ready form; every other status is reported as
 * missing consent.
 */
export function readyOf({ availability }: ZuzChatSetup): ZuzChatReady {
  if (availability.status === 'ready') return availability;
  throw consentMissing();
}

/** Fails when the platform would not take the question. What the files hold was checked when they were read. */
export function checkQuestion(
  setup: ZuzChatSetup,
  question: ZuzChatQuestion,
  files: readonly ChatFileBytes[] = [],
): CheckedQuestion {
  const { models, messageMaxLength, history, contextSize } = readyOf(setup);
  const { chatId, text, model, context = [] } = question;
  // The length counts UTF-16 units, so an emoji such as 😀 takes two.
  assertTaken(text.length <= messageMaxLength, 'The question is longer than ZUZ ChatGPT takes.', 'zuz-chat-too-long');
  assertTaken(
    models.some(({ id }) => id === model),
    'ZUZ ChatGPT does not offer this model.',
  );
  // Where the platform keeps a history, both limits on the context are skipped; the total size is
  // still checked below.
  if (!history) {
    assertTaken(context.length <= contextSize, `At most ${contextSize} messages go along with a question.`);
    assertTaken(
      context.every(({ content }) => content.length <= longestContextMessage),
      'A message that goes along is a question or an answer, as text.',
    );
  }
  // A question without files passes even where files are switched off.
  if (files.length > 0) assertFiles(setup, files);
  const body = zuzChatAnswerBody(setup.settings, { text, model, context, files });
  const size = zuzChatAnswerSize(body, files);
  // Without a known postMaxSize every size fits.
  const fits = size <= (setup.postMaxSize ?? Infinity);
  // The check is the same in both cases, but the reason tells whether the files or the text are to
  // be made smaller.
  if (files.length > 0) {
    assertTaken(fits, 'The question with its files is larger than ZUZ ChatGPT takes.', 'zuz-chat-files-too-large');
  } else {
    assertTaken(fits, 'The question with what goes along is larger than ZUZ ChatGPT takes.', 'zuz-chat-too-long');
  }
  return { chatId, body, files, size };
}

function assertFiles({ attachments, fileTypes }: ZuzChatSetup, files: readonly ChatFileBytes[]): void {
  const { enabled, maxFiles, maxFileBytes } = attachments;
  if (!enabled) throw filesOff();
  assertTaken(
    files.length <= Math.min(maxFiles, mostFiles),
    'More files than one question takes.',
    'zuz-chat-files-many',
  );
  for (const { name, mime, bytes } of files) {
    assertTaken(name !== '' && name.length <= longestName, 'A file needs a name.', 'zuz-chat-file-type');
    // An extension that is not taken gives undefined, which equals no type. A name 'a.pdf' given
    // as text/plain fails as well, even if both types are taken.
    assertTaken(typeOfName(name, fileTypes) === mime, 'ZUZ ChatGPT takes no file of this type.', 'zuz-chat-file-type');
    assertTaken(bytes.length > 0, 'The file is empty.', 'zuz-chat-file-empty');
    assertTaken(
      bytes.length <= (maxFileBytes ?? Infinity),
      'The file is larger than ZUZ ChatGPT takes.',
      'zuz-chat-file-too-large',
    );
  }
}
