/*
 * Renders the form in which a question is written and sent. The text and the held files come from
 * the watched states of `chat`, the limits from `ready`, and together they yield the one flag
 * `canSend`, which form submission, the Enter key and the send button all obey. Typing is written
 * back to `chat.draft`, so the field shows what the draft holds, and `chat.send()` needs no
 * arguments.
 */
import { useEffect, type KeyboardEvent, type SyntheticEvent } from 'react';
import type { ZuzChatReady } from '../../../bridge/chat';
import { classWords } from '../../kit/classWords';
import { ProductTextArea } from '../../kit/ProductTextArea';
import { useTexts } from '../../kit/texts/texts';
import { useWatched } from '../../kit/watched';
import { filesTooLarge } from '../model/files';
import { sentFile } from '../model/conversation';
import type { Chat } from '../state/Chat';
import { questionId } from '../state/Focus';
import { awaitsFile } from '../state/HeldFiles';
import styles from './ChatComposer.module.css';
import { ComposerBar } from './ComposerBar';
import { ComposerNotes } from './ComposerNotes';
import { FileChip } from './FileChip';
import { Shortcuts } from './Shortcuts';

interface ChatComposerProps {
  readonly chat: Chat;
  readonly ready: ZuzChatReady;
  /** An answer runs. */
  readonly streaming: boolean;
}

/** Where the next question is written, with all that goes along. */
export function ChatComposer({ chat, ready, streaming }: ChatComposerProps) {
  const t = useTexts();
  const draft = useWatched(chat.draft.state);
  const files = useWatched(chat.files.state);
  const { held, sending } = files;
  // Any running removal blocks sending, whichever conversation it concerns.
  const deleting = useWatched(chat.removals.state).removal !== null;
  const { text } = draft;
  const { attachments, messageMaxLength, history } = ready;
  // With attachments switched off, the size of held files does not count.
  const tooLarge = attachments.enabled && filesTooLarge(held, attachments);
  // Emptiness is judged on the trimmed text, but the limit on the text as typed. With a limit of
  // 10, three spaces are not sent, 10 characters are and 11 are not; spaces at the ends count.
  const canSend =
    !streaming && !deleting && !awaitsFile(files) && !tooLarge && text.trim() !== '' && text.length <= messageMaxLength;

  // Effects run after the field is in the page, so it exists by the time the focus is told of it.
  // This happens again only for another `chat`.
  useEffect(() => chat.focus.questionShown(), [chat]);
  const submit = (event: SyntheticEvent) => {
    // The browser would otherwise submit the form itself and load a page.
    event.preventDefault();
    if (canSend) chat.send();
  };
  const typed = (event: KeyboardEvent) => {
    // While an input method composes, Enter takes its suggestion.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    // Comes before the check, so a plain Enter adds no line break even while nothing can be sent.
    // Shift and Enter returned above and still break the line.
    event.preventDefault();
    if (canSend) chat.send();
  };

  return (
    <form className={classWords('chat-composer', styles.composer)} onSubmit={submit}>
      <ComposerNotes chat={chat} tooLarge={tooLarge} history={history} streaming={streaming} />
      <Shortcuts chat={chat} draft={draft} streaming={streaming} />
      <div className={styles.box}>
        {held.length > 0 && (
          <ul className={styles.files} aria-label={t('chatgpt.filesAttached')}>
            {held.map((file) => (
              <li key={file.token}>
                <FileChip
                  file={sentFile(file)}
                  sending={sending.has(file.token)}
                  onRemove={() => chat.files.removeFile(file.token)}
                />
              </li>
            ))}
          </ul>
        )}
        <ProductTextArea
          id={questionId}
          className="chat-question"
          rows={1}
          label={t('chatgpt.message')}
          placeholder={t('chatgpt.placeholder')}
          aria-describedby="chat-hint"
          value={text}
          onChange={(event) => chat.draft.write(event.target.value)}
          onKeyDown={typed}
        />
        <ComposerBar chat={chat} ready={ready} streaming={streaming} length={text.length} canSend={canSend} />
      </div>
      <p className={styles.where}>{t(history ? 'chatgpt.emptyHistory' : 'chatgpt.emptyNoHistory')}</p>
    </form>
  );
}
