/*
 * Shows the notes above the question field, in a fixed order: the failure, files refused or gone,
 * files too large together, and a hint about files sent earlier. Each has its own condition, so
 * several can stand at once. The note on refused or gone files has a button to close it; the
 * others go when the state behind them changes.
 */
import { fileReasonText, zuzChatErrorText } from '../../kit/texts/errorText';
import { IconButton } from '../../kit/IconButton';
import { Notice } from '../../kit/Notice';
import { useTexts } from '../../kit/texts/texts';
import { useWatched } from '../../kit/watched';
import { useChosen } from '../useChosen';
import { hasFiles } from '../model/conversation';
import type { Chat } from '../state/Chat';
import styles from './ChatComposer.module.css';

interface ComposerNotesProps {
  readonly chat: Chat;
  /**
   * Worked out by `ChatComposer`, where it also blocks sending, so this note explains the disabled
   * button.
   */
  readonly tooLarge: boolean;
  readonly history: boolean;
  readonly streaming: boolean;
}

/** What is to be known before the next question goes out. */
export function ComposerNotes({ chat, tooLarge, history, streaming }: ComposerNotesProps) {
  const t = useTexts();
  const failure = useWatched(chat.failure);
  // `refused` and `gone` share one notice and are dismissed together. The refused files are keyed
  // by position, because the same name can occur twice, and one without a name shows its reason
  // alone.
  const { held, refused, gone } = useWatched(chat.files.state);
  // Feeds the last hint, which appears only while no new file is held and no answer runs.
  const filesBefore = useChosen(chat.conversation.state, ({ entries }) => hasFiles(entries));
  return (
    <>
      {failure && (
        <Notice tone="error" icon="alert">
          {zuzChatErrorText(failure)}
        </Notice>
      )}
      {(refused.length > 0 || gone) && (
        <div role="alert">
          <Notice
            tone="warning"
            icon="alert"
            action={<IconButton icon="close" size="sm" label={t('common.close')} onClick={chat.files.dismissNotes} />}
          >
            {gone && <p>{t(gone === 'session' ? 'chatgpt.filesGoneSession' : 'chatgpt.filesGoneOff')}</p>}
            {refused.length > 0 && (
              <>
                <p>{t('chatgpt.filesRefused', { count: refused.length })}</p>
                <ul className={styles.refused}>
                  {refused.map(({ name, reason }, at) => (
                    <li key={at}>
                      {name && `${name}: `}
                      {fileReasonText(reason)}
                    </li>
                  ))}
                </ul>
              </>
            )}
          </Notice>
        </div>
      )}
      {tooLarge && (
        <Notice tone="error" icon="alert">
          {t('errors.reason.zuzChatFilesTooLarge')}
        </Notice>
      )}
      {filesBefore && held.length === 0 && !streaming && (
        <p className={styles.hint}>{t(history ? 'chatgpt.filesFollowUp' : 'chatgpt.filesFollowUpNoHistory')}</p>
      )}
    </>
  );
}
