/*
 * Lays out the usable chat as a list beside a column of header, log and question field, and takes
 * files that are dropped on that column. What the parts show is kept in the watched states of
 * `chat`; the layout reads a few of them and hands `chat` itself on, so list, log and composer act
 * on the same state. Without history there is neither a list nor the button that opens it, and the
 * header says so instead. Whether the list is open is kept in `chat.listOpen`, while the count
 * behind the drop overlay is local to `useFileDrop`.
 */
import { useEffect, useState, type DragEvent, type KeyboardEvent } from 'react';
import type { ZuzChatReady } from '../../bridge/chat';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { PageHeader } from '../kit/PageHeader';
import { useTexts } from '../kit/texts/texts';
import { useWatched } from '../kit/watched';
import styles from './ChatGptView.module.css';
import { ChatComposer } from './composer/ChatComposer';
import { ChatSidebar } from './list/ChatSidebar';
import { ChatLog } from './log/ChatLog';
import { bringsFiles, filesLine } from './model/files';
import type { Chat } from './state/Chat';
import { studyOf } from './state/QuestionDraft';
import { ChatSuggestions } from './study/ChatSuggestions';
import { useChosen } from './useChosen';

interface ChatLayoutProps {
  readonly chat: Chat;
  readonly ready: ZuzChatReady;
  readonly active: boolean;
  /** An answer runs. */
  readonly streaming: boolean;
  /** The name of the conversation on screen. */
  readonly title: string;
}

/** The chat as it can be used: the list, the log and the question field. */
export function ChatLayout({ chat, ready, active, streaming, title }: ChatLayoutProps) {
  const t = useTexts();
  const { history } = ready;
  const listOpen = useWatched(chat.listOpen);
  const drop = useFileDrop(chat);
  // Text of nothing but spaces counts as blank, but a draft that carries a study context does not,
  // even with no text.
  const blank = useChosen(chat.draft.state, (draft) => draft.text.trim() === '' && studyOf(draft) === null);
  const filesHeld = useChosen(chat.files.state, ({ held }) => held.length > 0);
  // Suggestions give way as soon as an answer runs, something is written or a file is held.
  const suggests = !streaming && blank && !filesHeld;

  const showList = (open: boolean) => {
    chat.listOpen.set(open);
    // The focus is told of both directions: `true` after opening, `false` after closing.
    chat.focus.toList(open);
  };
  const typedInList = (event: KeyboardEvent) => {
    // While `listOpen` is false, Escape is left to whatever else listens for it.
    if (event.key !== 'Escape' || !listOpen) return;
    event.preventDefault();
    showList(false);
  };
  /** An empty search field would only let the focus go. */
  const typedInSearch = (event: KeyboardEvent) => {
    // Runs in the capture phase, so before the field's own key handler. With "abc" in the field
    // nothing happens here and the key reaches the field first; buttons in the list are not inputs
    // and rely on the bubbling handler.
    if (event.target instanceof HTMLInputElement && event.target.value === '') typedInList(event);
  };
  useEffect(() => {
    // A closed list needs no listener. `listOpen` is a dependency, so opening the list runs this
    // again and closing it runs the cleanup below.
    if (!listOpen) return;
    // With more room the list stands beside the log again.
    const close = () => chat.listOpen.set(false);
    // Sets the state directly and not through `showList`, so a resize does not move the focus.
    window.addEventListener('resize', close);
    return () => window.removeEventListener('resize', close);
  }, [chat, listOpen]);

  return (
    <div className={styles.layout}>
      {history && (
        <div
          className={styles.listPlace}
          data-open={listOpen || undefined}
          onKeyDownCapture={typedInSearch}
          onKeyDown={typedInList}
        >
          <div className={styles.scrim} onClick={() => showList(false)} />
          <ChatSidebar chat={chat} locked={streaming} />
        </div>
      )}
      <div className={styles.column} {...drop.handlers}>
        <PageHeader
          className={styles.header}
          title={title}
          summary={history ? undefined : t('chatgpt.noHistory')}
          before={
            history && (
              <IconButton
                icon="list"
                className={`chat-to-list ${styles.toList ?? ''}`}
                label={t('chatgpt.conversations')}
                aria-expanded={listOpen}
                disabled={streaming}
                onClick={() => showList(true)}
              />
            )
          }
        />
        <ChatLog
          chat={chat}
          active={active}
          streaming={streaming}
          history={history}
          suggestions={suggests ? <ChatSuggestions chat={chat} history={history} /> : null}
        />
        <ChatComposer chat={chat} ready={ready} streaming={streaming} />
        {drop.hovering && (
          <div className={styles.drop}>
            <Icon name="paperclip" size={28} />
            <strong>{t('chatgpt.dropHere')}</strong>
            <p>{filesLine(ready.attachments, false, t)}</p>
          </div>
        )}
      </div>
    </div>
  );
}

/** Takes files that are dropped anywhere on the conversation. */
function useFileDrop(chat: Chat) {
  // Each element under the pointer is entered and left by itself.
  const [depth, setDepth] = useState(0);
  // Wraps a drag handler so that it acts only on drags that bring files, and only while the chat
  // takes them. Other drags keep the browser's default behaviour.
  const whenTaken = (act: (event: DragEvent) => void) => (event: DragEvent) => {
    if (!bringsFiles(event.dataTransfer) || !chat.files.takesFiles()) return;
    // Without this on `dragover` the browser allows no drop here, and without it on `drop` it may
    // open the file itself.
    event.preventDefault();
    act(event);
  };
  // Moving from the column onto a child enters the child first (1 to 2) and then leaves the column
  // (2 to 1), so the overlay stays. The floor of 0 covers a leave whose enter was not counted; at
  // -1 the next enter would give 0 and show nothing.
  return {
    hovering: depth > 0,
    handlers: {
      onDragEnter: whenTaken(() => setDepth((last) => last + 1)),
      onDragOver: whenTaken((event) => (event.dataTransfer.dropEffect = 'copy')),
      onDragLeave: whenTaken(() => setDepth((last) => Math.max(0, last - 1))),
      onDrop: (event: DragEvent) => {
        // A drop ends the drag without a leave for the elements still entered. This stands outside
        // `whenTaken`, so the overlay goes even if the files are not taken.
        setDepth(0);
        // The files are copied into an array at once, because the browser empties the drag data
        // when the event is over.
        whenTaken(({ dataTransfer }) => void chat.files.dropFiles([...dataTransfer.files]))(event);
      },
    },
  };
}
