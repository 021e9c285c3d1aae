import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SaidOnce } from '../../kit/SaidOnce';
import { useTexts } from '../../kit/texts/texts';
import { GrowingMarkdown } from '../../markdown/GrowingMarkdown';
import { spokenText } from '../../markdown/spokenText';
import type { AnswerEntry } from '../model/conversation';

/** Tells a growing answer paragraph by paragraph: each one when it is finished. */
class Teller {
  readonly #reader = new GrowingMarkdown();
  #told = 0;

  constructor(readonly key: string) {}

  next({ content, status }: AnswerEntry): string {
    const blocks = this.#reader.read(content);
    const finished = status === 'streaming' ? Math.max(blocks.length - 1, 0) : blocks.length;
    const words = blocks.slice(this.#told, finished).map(spokenText);
    this.#told = Math.max(this.#told, finished);
    return words.filter((text) => text !== '').join('\n');
  }
}

/** After the end, the buttons that become free would drown the last paragraph. */
const lastOneLaterMs = 500;

/** An answer for whoever hears the screen. The log itself would begin anew with nearly every word. */
export function HeardAnswer({ answer }: { readonly answer: AnswerEntry | undefined }) {
  const t = useTexts();
  const [sentence, say] = useState<string | null>(null);
  const teller = useRef<Teller | null>(null);
  const follow = useEffectEvent(() => {
    if (!answer) return;
    const isStreaming = answer.status === 'streaming';
    if (teller.current?.key !== answer.key) {
      // An answer that was there before nobody has waited for.
      if (!isStreaming) return;
      teller.current = new Teller(answer.key);
      setTimeout(() => say(t('chatgpt.answering')));
    }
    const words = teller.current.next(answer);
    if (words !== '') setTimeout(() => say(words), isStreaming ? 0 : lastOneLaterMs);
  });
  useEffect(() => follow(), [answer]);
  return <SaidOnce sentence={sentence} />;
}
