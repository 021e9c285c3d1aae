import type { IpcResult } from '../../../bridge';
import type { PreparedChatFiles, RefusedChatFile, ZuzChatAttachments, ZuzChatFile } from '../../../bridge/chat';
import { Watched } from '../../kit/watched';
import { takenFiles } from '../model/files';
import type { ChatFailure } from '../model/conversation';

export interface FilesState {
  /** In the order in which they were taken. */
  readonly held: readonly ZuzChatFile[];
  /** The tokens of those that go with the question under way. */
  readonly sending: ReadonlySet<string>;
  readonly refused: readonly RefusedChatFile[];
  /** Why files that were held are not there any more. */
  readonly gone: 'session' | 'off' | null;
  /** The person is choosing, or what they dropped is being looked at. */
  readonly choosing: boolean;
  /** Another area fetches one for the next question. */
  readonly coming: boolean;
}

const none: ReadonlySet<string> = new Set();
const noFiles: FilesState = { held: [], sending: none, refused: [], gone: null, choosing: false, coming: false };

/** A file that is not here yet is meant to go along: until then nothing is sent, and no other is taken. */
export const awaitsFile = ({ choosing, coming }: FilesState): boolean => choosing || coming;

/** The bridge hands on so many dropped files. */
const mostDropped = 20;

interface Options {
  readonly generation: () => number;
  /** Undefined while the chat takes no files. */
  readonly capability: () => ZuzChatAttachments | undefined;
  readonly answering: () => boolean;
  readonly onFailure: (failure: ChatFailure | null) => void;
  readonly focusQuestion: () => void;
}

/** The files that wait in the question field. The main process holds them; here are their tokens. */
export class HeldFiles {
  readonly state = new Watched(noFiles);

  constructor(private readonly options: Options) {}

  readonly chooseFiles = async (): Promise<void> => {
    const limit = this.options.capability()?.maxFiles ?? 0;
    if (!this.takesFiles() || this.#now.held.length >= limit) return;
    const answer = await this.#preparing((generation) => window.api.pickZuzChatFiles(generation));
    if (answer?.ok && answer.data) this.#takeFiles(answer.data);
    this.options.focusQuestion();
  };

  readonly dropFiles = async (dropped: readonly File[]): Promise<void> => {
    if (!this.takesFiles() || dropped.length === 0) return;
    const answer = await this.#preparing((generation) => window.api.dropZuzChatFiles(dropped, generation));
    if (!answer?.ok) return;
    const { files, refused } = answer.data;
    // What has no place on this computer, as a picture from a web page, never reached the main process.
    const lost = Math.max(0, Math.min(dropped.length, mostDropped) - files.length - refused.length);
    const unreadable = Array.from({ length: lost }, () => ({ name: '', reason: 'zuz-chat-file-unreadable' }) as const);
    this.#takeFiles({ files, refused: [...refused, ...unreadable] });
    this.options.focusQuestion();
  };

  expect(coming: boolean): void {
    this.#change({ coming });
  }

  /** Adds a file that another area has made ready. */
  attach(file: ZuzChatFile): void {
    this.#takeFiles({ files: [file], refused: [] });
  }

  /** Lets a file go that the chat does not take. */
  decline(file: ZuzChatFile, notice: boolean): void {
    this.release([file]);
    if (notice) this.#change({ gone: 'off' });
  }

  readonly removeFile = (token: string): void => {
    const { held, sending } = this.#now;
    if (sending.has(token)) return;
    this.release(held.filter((file) => file.token === token));
    this.#change({ held: held.filter((file) => file.token !== token) });
    this.options.focusQuestion();
  };

  readonly dismissNotes = (): void => {
    this.#change({ refused: [], gone: null });
    this.options.focusQuestion();
  };

  /** Whether files can be added now. */
  takesFiles(): boolean {
    return this.options.capability() !== undefined && !this.options.answering() && !awaitsFile(this.#now);
  }

  /** The held files go with a question now. */
  send(): readonly ZuzChatFile[] {
    const { held } = this.#now;
    this.#change({ sending: new Set(held.map(({ token }) => token)), refused: [], gone: null });
    return held;
  }

  /** They have gone with it. Only here they are let go: a question that is stopped before that takes them back. */
  filesSent(files: readonly ZuzChatFile[]): void {
    this.release(files.filter(({ token }) => this.#now.sending.has(token)));
    this.#change({ held: this.#now.held.filter((file) => !files.includes(file)), sending: none });
  }

  /** The question did not go out: they are held as before, but for those that a newer copy has replaced. */
  notSent(files: readonly ZuzChatFile[]): void {
    const { held } = this.#now;
    this.release(files.filter((file) => !held.includes(file)));
    this.#change({ sending: none });
  }

  release(files: readonly ZuzChatFile[]): void {
    for (const { token } of files) void window.api.releaseZuzChatFile(token);
  }

  /** The main process forgets every file with the sign-in that it was chosen in. */
  signInChanged(): void {
    const { held, choosing, coming } = this.#now;
    this.state.set({ ...noFiles, choosing, coming, gone: held.length > 0 ? 'session' : this.#now.gone });
  }

  /** The chat takes no files any more. */
  turnedOff(): void {
    const { held, coming } = this.#now;
    if (held.length === 0) return;
    this.release(held);
    this.state.set({ ...noFiles, coming, gone: 'off' });
  }

  get #now(): FilesState {
    return this.state.get();
  }

  #change(changes: Partial<FilesState>): void {
    this.state.set({ ...this.#now, ...changes });
  }

  /** Undefined when it failed, which is shown, or when the sign-in changed meanwhile. */
  async #preparing<Data>(
    prepare: (generation: number) => Promise<IpcResult<Data>>,
  ): Promise<IpcResult<Data> | undefined> {
    const generation = this.options.generation();
    this.#change({ choosing: true });
    this.options.onFailure(null);
    const answer = await prepare(generation);
    this.#change({ choosing: false });
    if (generation !== this.options.generation()) return undefined;
    if (!answer.ok) this.options.onFailure(answer);
    return answer;
  }

  #takeFiles({ files, refused }: PreparedChatFiles): void {
    const { held, sending } = this.#now;
    const { kept, left, tooMany } = takenFiles(held, files, this.options.capability()?.maxFiles ?? 0);
    this.release(left.filter(({ token }) => !sending.has(token)));
    const many = tooMany.map(({ name }) => ({ name, reason: 'zuz-chat-files-many' }) as const);
    this.#change({ held: kept, refused: [...refused, ...many], gone: null });
  }
}
