import { Readable } from 'node:stream';
import { dataUrlLength, type ZuzChatMessage } from '../../../bridge/chat';

/** What the chat's page is set to; every question carries it. */
export interface ZuzChatSettings {
  readonly about: string;
  readonly prompt: string;
  readonly role: string | null;
  readonly temperature: number;
  readonly features: readonly 'internet-access'[];
  readonly options: readonly 'analyze-inline-attachments'[];
  readonly costLimit: number | null;
  /** Whether the platform keeps the conversations. */
  readonly history: boolean;
}

/** Files that go along with one question. */
export const mostFiles = 10;

/** A whole file that goes along with a question. */
export interface ChatFileBytes {
  readonly name: string;
  readonly mime: string;
  readonly bytes: Buffer;
}

export interface QuestionParts {
  readonly text: string;
  readonly model: string;
  /** What was said before, where the platform does not keep it itself. */
  readonly context: readonly ZuzChatMessage[] | null;
  readonly files?: readonly Pick<ChatFileBytes, 'name' | 'mime'>[];
}

/** The question as it is posted, still without the content of its files. */
export const zuzChatAnswerBody = (settings: ZuzChatSettings, question: QuestionParts): string => {
  const { text, model, context, files = [] } = question;
  const attachments = files.map(({ name, mime }) => ({
    filename: name,
    disposition: 'attachment',
    mimetype: mime,
    data_url: '',
  }));
  return JSON.stringify(
    {
      about: settings.about,
      prompt: settings.prompt,
      role: settings.role,
      question: text,
      model,
      temperature: settings.temperature,
      history: settings.history,
      features: settings.features,
      options: files.length > 0 ? settings.options : [],
      cost_limit: settings.costLimit,
      context: settings.history
        ? null
        : (context ?? []).map(({ role, content }) => ({ role, content, attachments: [] })),
      attachments,
    },
    null,
    2,
  );
};

/** How many bytes the question takes with its files, without writing them. */
export const zuzChatAnswerSize = (body: string, files: readonly ChatFileBytes[]): number =>
  files.reduce((size, { mime, bytes }) => size + dataUrlLength(mime, bytes.length), Buffer.byteLength(body));

/** In what was typed these quotes are escaped, so this is nothing but the empty place of a file's content. */
const placeOfContent = /(?<="data_url": ")(?=")/;
/** Three bytes become four letters: pieces of this length follow each other without a gap. */
const pieceLength = 3 * 16_384;

export const clearFiles = (files: readonly ChatFileBytes[]): void => {
  for (const { bytes } of files) bytes.fill(0);
};

function* pieces(body: string, files: readonly ChatFileBytes[], onPiece: () => void): Generator<Buffer> {
  for (const [at, text] of body.split(placeOfContent).entries()) {
    onPiece();
    yield Buffer.from(text);
    const file = files[at];
    if (!file) continue;
    yield Buffer.from(`data:${file.mime};base64,`);
    for (let start = 0; start < file.bytes.length; start += pieceLength) {
      const piece = file.bytes.subarray(start, start + pieceLength);
      const encoded = Buffer.from(piece.toString('base64'), 'latin1');
      piece.fill(0);
      onPiece();
      yield encoded;
    }
  }
}

/** The question on its way: it is written piece by piece, and a file's bytes are gone once they were given away. */
export const questionStream = (body: string, files: readonly ChatFileBytes[], onPiece: () => void): Readable =>
  Readable.from(pieces(body, files, onPiece), { objectMode: false });
