/*
 * Renders the dropdown that picks the model for the next question. The choice is not held here: it
 * is written to `chat.modelChoice` and comes back through `effectiveModel`, which settles it
 * against `ready`.
 */
import { Dropdown, Option } from '@fluentui/react-components';
import type { ZuzChatModel, ZuzChatReady } from '../../../bridge/chat';
import { useTexts } from '../../kit/texts/texts';
import { useWatched } from '../../kit/watched';
import { modelHint } from '../model/models';
import { effectiveModel, type Chat } from '../state/Chat';
import styles from './ChatComposer.module.css';

interface ModelMenuProps {
  readonly chat: Chat;
  readonly ready: ZuzChatReady;
  readonly disabled: boolean;
}

/** Who answers the next question. */
export function ModelMenu({ chat, ready, disabled }: ModelMenuProps) {
  const t = useTexts();
  const chosen = effectiveModel(ready, useWatched(chat.modelChoice));
  // Used for the closed dropdown and for its options, so both read the same. A model without a
  // hint shows its bare label.
  const nameOf = (model: ZuzChatModel): string => {
    const hint = modelHint(model);
    return hint
      ? t('chatgpt.modelWithHint', { model: model.label, hint: t(`chatgpt.modelHint.${hint}`) })
      : model.label;
  };
  // May find nothing if the id is not among the models; the dropdown then shows the id itself.
  const current = ready.models.find(({ id }) => id === chosen);
  return (
    <Dropdown
      className={styles.model}
      appearance="filled-darker"
      aria-label={t('chatgpt.model')}
      disabled={disabled}
      value={current ? nameOf(current) : chosen}
      selectedOptions={[chosen]}
      onOptionSelect={(_, { optionValue }) => {
        // The library types the value as optional, and `undefined` must not replace the choice.
        if (optionValue !== undefined) chat.modelChoice.set(optionValue);
      }}
    >
      {ready.models.map((model) => (
        <Option key={model.id} value={model.id}>
          {nameOf(model)}
        </Option>
      ))}
    </Dropdown>
  );
}
