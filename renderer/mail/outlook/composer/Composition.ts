import type { IpcFailure, IpcResult } from '../../../../bridge';
import {
  isMailAddress,
  outlookFileBytes,
  type OutlookAttachment,
  type OutlookMessage,
} from '../../../../bridge/outlook';
import { fileReasonText } from '../../../kit/texts/errorText';
import { translate } from '../../../kit/texts/texts';
import { Watched } from '../../../kit/watched';
import type { OutlookStore } from '../../../workspace/outlookStore';
import { outlookError } from '../outlookError';
import { safeEditorHtml } from '../safeEditorHtml';

export const addressFields = ['to', 'cc', 'bcc'] as const;
export type AddressField = (typeof addressFields)[number];

type Content = Readonly<Record<AddressField | 'subject' | 'html', string>>;

export interface CompositionState extends Content {
  /** Rises when the text comes from elsewhere than the editor. */
  readonly given: number;
  /** Rises with every edit, and with every save that somebody asks for. */
  readonly revision: number;
  readonly edited: boolean;
  /** The last revision in the mailbox. */
  readonly saved: number;
  /** An address that was not finished yet is missing there. */
  readonly lacksAddress: boolean;
  /** The draft in the mailbox, once there is one. */
  readonly id: string | undefined;
  /** Saves that are under way. */
  readonly saving: number;
  /** Something runs that nothing else may cross. */
  readonly busy: boolean;
  readonly error: string | null;
  /** A field that needs another look; a new object for each wish. */
  readonly fault: { readonly field: AddressField } | null;
  /** Nobody knows whether the message went out: why, for as long as this composer lives. */
  readonly uncertain: string | null;
  readonly attachments: readonly OutlookAttachment[];
  /** Chosen, and not in the mailbox yet. */
  readonly pending: readonly File[];
}

export const emptyText = '<p><br></p>';
const autosaveAfterMs = 700;
const mostFiles = 5;
const mostBytes = 10_000_000;

/** The addresses in a field. */
export const split = (text: string): readonly string[] =>
  text
    .split(/[,;\r\n]/)
    .map((part) => part.trim())
    .filter((part) => part !== '');

export const isUnsaved = ({ edited, revision, saved, lacksAddress }: CompositionState): boolean =>
  edited && (revision > saved || lacksAddress);

const begun = (initial: OutlookMessage | undefined): CompositionState => ({
  to: initial?.to.join('; ') ?? '',
  cc: initial?.cc.join('; ') ?? '',
  bcc: initial?.bcc.join('; ') ?? '',
  subject: initial?.subject ?? '',
  html: initial?.html || emptyText,
  given: 0,
  revision: 1,
  edited: false,
  saved: initial ? 1 : 0,
  lacksAddress: false,
  id: initial?.id,
  saving: 0,
  busy: false,
  error: null,
  fault: null,
  uncertain: null,
  attachments: initial?.attachments ?? [],
  pending: [],
});

const isSameFile = (one: File, other: File): boolean =>
  one.name === other.name && one.size === other.size && one.lastModified === other.lastModified;

const signatureHtml = (signature: string): string => {
  const paragraph = document.createElement('p');
  paragraph.textContent = signature;
  return emptyText + paragraph.outerHTML.replace(/\r?\n/g, '<br>');
};

export interface Start {
  /** What the message starts from; nothing for a new one. */
  readonly initial: OutlookMessage | undefined;
  /** The mailbox has made it a moment ago, for an answer. */
  readonly isAnswer: boolean;
}

/** One message that is being written. It saves itself as a draft in the mailbox, and can be sent once. */
export class Composition {
  readonly state: Watched<CompositionState>;
  readonly #key = crypto.randomUUID();
  /** Those that the message had need not look like addresses: an Exchange server has names of its own. */
  readonly #known: ReadonlySet<string>;
  readonly #uploadKeys = new WeakMap<File, string>();
  /** What stands in the editor, while there is one: a long text is read for each save, not for each letter. */
  #readText: (() => string) | undefined;
  #autosave: ReturnType<typeof setTimeout> | undefined;
  #lacksSignature = false;
  /** A save had no answer: there may be a draft. */
  #mayLie = false;
  #ended = false;

  constructor(
    private readonly start: Start,
    private readonly store: OutlookStore,
  ) {
    const { initial } = start;
    this.state = new Watched(begun(initial));
    this.#known = new Set(initial ? [...initial.to, ...initial.cc, ...initial.bcc] : []);
    if (!initial) void this.#sign();
  }

  /** Answers that come from now on change nothing. */
  end(): void {
    this.#ended = true;
    clearTimeout(this.#autosave);
  }

  readonly edit = (content: Partial<Content>): void => {
    const { revision } = this.state.get();
    this.#change({ ...content, revision: revision + 1, edited: true, error: null, fault: null });
    this.#saveSoon();
  };

  /** Takes the text from an editor from now on; answers the function that ends it and keeps the text. */
  readonly follow = (readText: () => string): (() => void) => {
    this.#readText = readText;
    return () => {
      this.#readText = undefined;
      if (this.state.get().edited) this.#change({ html: readText() });
    };
  };

  /** What could not be saved or read while the mailbox was out of reach is now. */
  readonly connected = (): void => {
    this.#change({ error: null });
    if (this.#lacksSignature) void this.#sign();
    this.#saveSoon();
  };

  /** Saves by hand. Answers the draft's id when it lies in the mailbox as it stands here. */
  readonly save = (force = false): Promise<string | undefined> => {
    this.#change({ error: null, fault: null });
    return this.#save(force, false);
  };

  /** Whether the composer may close; everything is in the mailbox then, but for an answer that nobody has written. */
  readonly mayClose = async (): Promise<boolean> => {
    const state = this.state.get();
    if (state.busy) return false;
    if (state.pending.length > 0) {
      this.#change({ error: translate('outlook.pendingFiles') });
      return false;
    }
    // Somebody may type on while it is being saved.
    while (isUnsaved(this.state.get())) if ((await this.save()) === undefined) return false;
    const { initial, isAnswer } = this.start;
    // Whatever somebody has written, saved, attached or tried to send has raised the number.
    const isUntouched = state.revision === 1 && state.attachments.length === (initial?.attachments ?? []).length;
    if (isAnswer && isUntouched) await this.discard();
    return true;
  };

  readonly upload = (files: readonly File[]): Promise<void> =>
    this.#alone(async () => {
      if (files.length === 0) return;
      // What did not arrive before still belongs to the message, also where it is chosen once more.
      const { pending } = this.state.get();
      const added = files.filter((file) => !pending.some((one) => isSameFile(one, file)));
      const bytes = added.reduce((sum, { size }) => sum + size, 0);
      if (added.length > mostFiles || bytes > mostBytes || added.some(({ size }) => size >= outlookFileBytes)) {
        this.#change({ error: translate('outlook.fileLimit') });
        return;
      }
      const chosen = [...added, ...pending];
      this.#change({ pending: chosen });
      const id = await this.save(true);
      if (id === undefined) return;
      for (const [at, file] of chosen.entries()) {
        if (!(await this.#uploadOne(id, file))) return;
        this.#change({ pending: chosen.slice(at + 1) });
      }
      await this.#readFiles(id);
    });

  /** Goes on without a file that did not arrive. */
  readonly leaveOut = (file: File): Promise<void> =>
    this.#alone(async () => {
      const { id } = this.state.get();
      // Where only the answer was lost, it is there, and can be removed like the others.
      if (id !== undefined && this.#uploadKeys.has(file) && !(await this.#readFiles(id))) return;
      this.#change({ pending: this.state.get().pending.filter((one) => one !== file) });
    });

  readonly removeFile = (attachmentId: string): Promise<void> =>
    this.#alone(async () => {
      const { id } = this.state.get();
      if (id === undefined) return;
      const answer = await this.#ask(window.api.outlookRemoveAttachment(id, attachmentId));
      if (!answer?.ok) return;
      this.#change({ attachments: this.state.get().attachments.filter((file) => file.id !== attachmentId) });
    });

  /** Answers whether Microsoft has taken the message. */
  readonly send = async (): Promise<boolean> => {
    const { busy, pending, to, subject, uncertain } = this.state.get();
    if (busy || uncertain !== null) return false;
    if (pending.length > 0) {
      this.#change({ error: translate('outlook.pendingFiles') });
      return false;
    }
    if (split(to).length === 0 || subject.trim() === '') {
      this.#change({
        error: translate('outlook.needRecipient'),
        fault: split(to).length === 0 ? { field: 'to' } : null,
      });
      return false;
    }
    let sent = false;
    await this.#alone(async () => {
      const id = await this.save(true);
      if (id === undefined) return;
      const answer = await window.api.outlookSend(id, this.state.get().attachments);
      if (this.#ended) return;
      if (answer.ok && answer.data) {
        this.#change({ attachments: answer.data, error: translate('outlook.otherFiles') });
        return;
      }
      sent = answer.ok;
      // Nothing is written, saved or said any more.
      if (answer.ok) {
        this.end();
        return;
      }
      this.store.heardOutlook(answer);
      const why = outlookError(answer);
      if (answer.reason === 'unconfirmed') this.#change({ uncertain: `${why} ${translate('outlook.uncertain')}` });
      else this.#change({ error: why });
    });
    return sent;
  };

  /** Answers whether the draft is gone from the mailbox. */
  readonly discard = async (): Promise<boolean> => {
    let gone = false;
    await this.#alone(async () => {
      const { id, saving } = this.state.get();
      if (saving > 0) {
        this.#change({ error: translate('outlook.waitSave') });
        return;
      }
      clearTimeout(this.#autosave);
      const isNowhere = id === undefined && !this.#mayLie;
      gone = isNowhere || ((await this.#ask(window.api.outlookDiscard(this.#key, id)))?.ok ?? false);
    });
    return gone;
  };

  async #sign(): Promise<void> {
    const answer = await window.api.outlookSignature();
    const { edited, given } = this.state.get();
    this.#lacksSignature = !answer.ok;
    if (!answer.ok || answer.data === '' || edited || this.#ended) return;
    this.#change({ html: signatureHtml(answer.data), given: given + 1 });
  }

  async #save(force: boolean, leavesOut: boolean): Promise<string | undefined> {
    const state = this.state.get();
    if (!force && !isUnsaved(state)) return state.id;
    if (state.uncertain !== null) return undefined;
    const isComplete = (address: string): boolean => isMailAddress(address) || this.#known.has(address);
    const unfinished = addressFields
      .flatMap((field) => split(state[field]).map((address) => ({ field, address })))
      .find(({ address }) => !isComplete(address));
    if (unfinished && !leavesOut) {
      const { field, address } = unfinished;
      this.#change({ error: translate('outlook.checkAddress', { address }), fault: { field } });
      return undefined;
    }
    const { id, subject } = state;
    // What somebody asks for is written, whatever has become of the draft elsewhere since the last save.
    const revision = force ? state.revision + 1 : state.revision;
    const html = (state.edited ? this.#readText?.() : undefined) ?? state.html;
    const [to = [], cc = [], bcc = []] = addressFields.map((field) => split(state[field]).filter(isComplete));
    // Whatever it waited for goes out now.
    clearTimeout(this.#autosave);
    this.#change({ revision, saving: state.saving + 1 });
    const answer = await this.#ask(
      window.api.outlookSave({
        key: this.#key,
        revision,
        ...(id === undefined ? {} : { id }),
        to,
        cc,
        bcc,
        subject,
        html: safeEditorHtml(html),
      }),
    );
    this.#change({ saving: this.state.get().saving - 1 });
    if (!answer?.ok) {
      this.#mayLie ||= answer?.reason === 'unconfirmed';
      return undefined;
    }
    this.#change({
      id: answer.data.id,
      saved: Math.max(this.state.get().saved, answer.data.revision),
      lacksAddress: unfinished !== undefined,
    });
    return answer.data.id;
  }

  async #uploadOne(id: string, file: File): Promise<boolean> {
    const bytes = await file.arrayBuffer().catch(() => undefined);
    if (!bytes) {
      this.#change({ error: `${file.name}: ${fileReasonText(undefined)}` });
      return false;
    }
    // The same in every try, so that no file arrives twice.
    const key = this.#uploadKeys.get(file) ?? crypto.randomUUID();
    this.#uploadKeys.set(file, key);
    const upload = { key, name: file.name, bytes: new Uint8Array(bytes) };
    return (await this.#ask(window.api.outlookAddAttachment(id, upload)))?.ok ?? false;
  }

  /** Answers whether it is known now which files the draft has. */
  async #readFiles(id: string): Promise<boolean> {
    const answer = await this.#ask(window.api.outlookDetail(id));
    if (!answer?.ok) return false;
    this.#change({ attachments: answer.data.attachments ?? [] });
    return true;
  }

  /** An answer, unless nobody waits for it any more; a failure is shown. */
  async #ask<Data>(asked: Promise<IpcResult<Data>>): Promise<IpcResult<Data> | undefined> {
    const answer = await asked;
    if (this.#ended) return undefined;
    this.store.heardOutlook(answer);
    if (!answer.ok) this.#fail(answer);
    return answer;
  }

  #fail(failure: IpcFailure): void {
    this.#change({ error: outlookError(failure) });
  }

  /** Runs nothing while something else runs that it may not cross. */
  async #alone(run: () => Promise<void>): Promise<void> {
    if (this.state.get().busy) return;
    this.#change({ busy: true, error: null, fault: null });
    try {
      await run();
    } finally {
      this.#change({ busy: false });
      this.#saveSoon();
    }
  }

  #saveSoon(): void {
    clearTimeout(this.#autosave);
    this.#autosave = setTimeout(() => {
      const { busy, edited, revision, saved, uncertain } = this.state.get();
      if (edited && revision > saved && !busy && uncertain === null && !this.#ended) void this.#save(false, true);
    }, autosaveAfterMs);
  }

  #change(changes: Partial<CompositionState>): void {
    if (!this.#ended) this.state.set({ ...this.state.get(), ...changes });
  }
}
