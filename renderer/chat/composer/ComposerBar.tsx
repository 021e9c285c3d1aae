/*
 * Renders the controls below the question field. What appears depends on `ready`: attaching must
 * be enabled, the internet note needs a value, and the model menu needs more than one model to
 * choose from. The last place holds "send" or, while an answer runs, "stop". "Send" is a submit
 * button, so it acts through the form around it, while "stop" calls `chat` directly. The attach
 * button watches the held files itself.
 */
import { Tooltip } from '@fluentui/react-components';
import type { ZuzChatAttachments, ZuzChatReady } from '../../../bridge/chat';
import { numberFormat } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { Said } from '../../kit/Said';
import { useTexts } from '../../kit/texts/texts';
import { useWatched } from '../../kit/watched';
import { filesLine } from '../model/files';
import type { Chat } from '../state/Chat';
import { awaitsFile } from '../state/HeldFiles';
import styles from './ChatComposer.module.css';
import { ModelMenu } from './ModelMenu';

interface ComposerBarProps {
  readonly chat: Chat;
  readonly ready: ZuzChatReady;
  readonly streaming: boolean;
  /**
   * Characters as typed, spaces included. The count appears above 80 percent of the limit: with a
   * limit of 1000 it shows from 801 on and is marked as over from 1001 on.
   */
  readonly length: number;
  /**
   * Concerns "send" alone; "stop" can be pressed whatever it says.
   */
  readonly canSend: boolean;
}

/** The row below the question: what goes along, who answers, and the way to send. */
export function ComposerBar({ chat, ready, streaming, length, canSend }: ComposerBarProps) {
  const t = useTexts();
  // `internet` has three outcomes: no value hides the note, 'on' gives one text and any other
  // value the other.
  const { attachments, internet, messageMaxLength: max } = ready;
  const number = numberFormat();
  // The check on "stop" relies on the `detail` of a click, which is 0 from the keyboard, 1 for a
  // single click and 2 for the second of a double click. The first two therefore stop the answer.
  return (
    <div className={styles.bar}>
      {attachments.enabled && <AttachButton chat={chat} capability={attachments} streaming={streaming} />}
      {internet && (
        <Tooltip content={t('chatgpt.internetHow')} relationship="inaccessible">
          <span className={styles.internet}>
            <Icon name="globe" />
            {t(internet === 'on' ? 'chatgpt.internetOn' : 'chatgpt.internetOff')}
            <Said>{t('chatgpt.internetHow')}</Said>
          </span>
        </Tooltip>
      )}
      {ready.models.length > 1 && <ModelMenu chat={chat} ready={ready} disabled={streaming} />}
      <span id="chat-hint" className={styles.keys}>
        {t('chatgpt.hint')}
      </span>
      {length > 0.8 * max && (
        <span className={styles.count} data-over={length > max || undefined}>
          {t('chatgpt.count', { length: number.format(length), max: number.format(max) })}
        </span>
      )}
      {streaming ? (
        <IconButton
          // Not the same element as "send": the press on "stop" would go on to send the question that it brings back.
          key="stop"
          icon="stop"
          className={`${styles.send ?? ''} ${styles.stop ?? ''}`}
          label={t('chatgpt.stop')}
          onClick={({ detail: clicks }) => {
            // A double click on "send" would otherwise stop what it has just sent.
            if (clicks < 2) chat.stop();
          }}
        />
      ) : (
        <IconButton
          key="send"
          icon="send"
          type="submit"
          className={`btn-primary ${styles.send ?? ''}`}
          label={t('chatgpt.send')}
          disabled={!canSend}
        />
      )}
    </div>
  );
}

interface AttachButtonProps extends Pick<ComposerBarProps, 'chat' | 'streaming'> {
  readonly capability: ZuzChatAttachments;
}

/** Stays in reach of the keyboard while it cannot be used, to say why. */
function AttachButton({ chat, capability, streaming }: AttachButtonProps) {
  const t = useTexts();
  const files = useWatched(chat.files.state);
  // While a file is awaited the button looks busy and is marked as disabled, but keeps its usual
  // title, since `blocked` may still be null.
  const waits = awaitsFile(files);
  const { maxFiles } = capability;
  // With a limit of 3, two held files give null and three give the text. More than the limit
  // counts as full too.
  const full = files.held.length >= maxFiles ? t('chatgpt.attachFull', { count: maxFiles }) : null;
  // Serves as flag and reason in one: null means free, a text says what is in the way. A running
  // answer goes before a full list, so only one reason is given.
  const blocked = streaming ? t('chatgpt.attachWhileAnswering') : full;
  return (
    <>
      <IconButton
        icon="paperclip"
        busy={waits}
        label={t('chatgpt.addFile')}
        title={blocked ?? `${t('chatgpt.addFile')} (${filesLine(capability, false, t)})`}
        aria-disabled={blocked !== null || waits}
        aria-describedby="chat-files-hint"
        onClick={() => void chat.files.chooseFiles()}
      />
      <Said id="chat-files-hint">{blocked ?? filesLine(capability, true, t)}</Said>
    </>
  );
}
