import { memo } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { zuzChatErrorText } from '../../kit/texts/errorText';
import { Said } from '../../kit/Said';
import { inPieces } from '../../kit/texts/inPieces';
import { useTexts } from '../../kit/texts/texts';
import { Markdown } from '../../markdown/Markdown';
import { FileChip } from '../composer/FileChip';
import type { AnswerEntry, ChatEntry, QuestionEntry } from '../model/conversation';
import { whenLabel } from '../model/whenLabel';
import styles from './ChatLog.module.css';
import { CopyAnswer } from './CopyAnswer';

interface ChatMessageProps {
  readonly entry: ChatEntry;
  /** The day, by which a message shows its time or its date. */
  readonly today: string;
  /** The question of a failed answer, to be asked again. */
  readonly question: string | undefined;
  readonly onAskAgain: (question: string) => void;
}

/** One message of the log, drawn again only when it changed itself. */
export const ChatMessage = memo(function ChatMessage({ entry, today, question, onAskAgain }: ChatMessageProps) {
  const time = whenLabel(entry.createdAt, new Date(today));
  if (entry.role === 'user') return <Question entry={entry} time={time} />;
  return <Answer entry={entry} time={time} onAskAgain={question === undefined ? null : () => onAskAgain(question)} />;
});

function Question({ entry, time }: { readonly entry: QuestionEntry; readonly time: string }) {
  const t = useTexts();
  const { content, attachments } = entry;
  return (
    <article className={styles.question} aria-label={t('chatgpt.you')}>
      <p>{inPieces(content)}</p>
      {attachments && (
        <ul aria-label={t('chatgpt.filesSent')}>
          {attachments.map((file, at) => (
            <li key={at}>
              <FileChip file={file} />
            </li>
          ))}
        </ul>
      )}
      {time && <time>{time}</time>}
    </article>
  );
}

interface AnswerProps {
  readonly entry: AnswerEntry;
  readonly time: string;
  readonly onAskAgain: (() => void) | null;
}

function Answer({ entry, time, onAskAgain }: AnswerProps) {
  const t = useTexts();
  const { content, status, model, modelSwitched, failure, started } = entry;
  const streaming = status === 'streaming';
  return (
    <article className={styles.answer} aria-label={t('chatgpt.assistant')} aria-busy={streaming} data-status={status}>
      {streaming && content === '' ? (
        <p className={styles.waiting}>
          <span aria-hidden />
          <span aria-hidden />
          <span aria-hidden />
          <Said>{t('chatgpt.answering')}</Said>
        </p>
      ) : (
        content !== '' && <Markdown text={content} streaming={streaming} />
      )}
      <div className={styles.meta}>
        {model && <span>{model}</span>}
        {time && <time>{time}</time>}
        {status === 'stopped' && <span>{t('chatgpt.stopped')}</span>}
        {!streaming && content !== '' && <CopyAnswer text={content} />}
      </div>
      {modelSwitched && model && <p className={styles.notice}>{t('chatgpt.modelSwitched', { model })}</p>}
      {status === 'failed' && (
        <p className={styles.problem}>{failure ? zuzChatErrorText(failure) : t('chatgpt.interrupted')}</p>
      )}
      {onAskAgain && (
        <div className={styles.again}>
          {started && <p className={styles.notice}>{t('chatgpt.askAgainHint')}</p>}
          <ActionButton type="button" className="btn-sm" onClick={onAskAgain}>
            {t('chatgpt.askAgain')}
          </ActionButton>
        </div>
      )}
    </article>
  );
}
