/*
 * Offers buttons for ready-made questions, in one of two sets. A draft with a study context shows
 * the items of that context and a button for each study mode; otherwise held files bring the file
 * shortcuts. A press hands the mode or the prompt to `chat`, and nothing is kept here.
 */
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { useWatched } from '../../kit/watched';
import type { Chat } from '../state/Chat';
import { fileShortcuts, studyOf, type DraftState } from '../state/QuestionDraft';
import { studyItems, studyModes } from '../study/studyDraft';
import styles from './ChatComposer.module.css';

interface ShortcutsProps {
  readonly chat: Chat;
  readonly draft: DraftState;
  readonly streaming: boolean;
}

/** Ready-made questions: about what came from Today, else about the files that are held. */
export function Shortcuts({ chat, draft, streaming }: ShortcutsProps) {
  const t = useTexts();
  // Read before the branch, although only the file shortcuts need it: hooks must run in the same
  // order on each render.
  const { held, sending } = useWatched(chat.files.state);
  const study = studyOf(draft);
  // The study context wins even if files are held. While an answer runs its items stay in view and
  // only the buttons go.
  if (study) {
    return (
      <>
        <div className={styles.context} role="group" aria-label={t('chatgpt.study.context')}>
          <span className={styles.from}>
            <Icon name="today" />
            {t('chatgpt.study.from')}
          </span>
          {studyItems(study, t).map(({ kind, label }) => (
            <span key={`${kind}|${label}`} className={styles.item} data-kind={kind} title={label}>
              {label}
            </span>
          ))}
        </div>
        {!streaming && (
          <div className={styles.shortcuts} role="group" aria-label={t('chatgpt.study.shortcutsLabel')}>
            {studyModes.map((mode) => (
              <ActionButton key={mode} type="button" className="btn-sm" onClick={() => chat.putStudyAction(mode)}>
                {t(`chatgpt.study.action.${mode}`)}
              </ActionButton>
            ))}
          </div>
        )}
      </>
    );
  }
  // One file still being sent is enough to hide the shortcuts: with two held and one on its way,
  // none are shown.
  if (held.length === 0 || sending.size > 0 || streaming) return null;
  // Each name has two texts, a label for the button and the prompt that is handed over. Both are
  // looked up here, so `putShortcut` gets finished text and not a key.
  return (
    <div className={styles.shortcuts} role="group" aria-label={t('chatgpt.shortcutsLabel')}>
      {fileShortcuts.map((name) => (
        <ActionButton
          key={name}
          type="button"
          className="btn-sm"
          onClick={() => chat.putShortcut(t(`chatgpt.shortcut.${name}.prompt`))}
        >
          {t(`chatgpt.shortcut.${name}.label`)}
        </ActionButton>
      ))}
    </div>
  );
}
