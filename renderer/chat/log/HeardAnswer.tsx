import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SaidOnce } from '../../kit/SaidOnce';
import { zuzChatErrorText } from '../../kit/texts/errorText';
import { useTexts } from '../../kit/texts/texts';
import { GrowingMarkdown } from '../../markdown/GrowingMarkdown';
import { spokenText } from '../../markdown/spokenText';
import type { AnswerEntry } from '../model/conversation';

/** Tells a growing answer paragraph by paragraph: each one when it is finished. */
class Teller {
  readonly #reader = new GrowingMarkdown();
  #told = 0;

  constructor(readonly key: string) {}

  next({ content, status }: AnswerEntry): readonly string[] {
    const blocks = this.#reader.read(content);
    const finished = status === 'streaming' ? Math.max(blocks.length - 1, 0) : blocks.length;
    const words = blocks.slice(this.#told, finished).map(spokenText);
    this.#told = Math.max(this.#told, finished);
    return words;
  }
}

const paragraphsWithinMs = 300;
/** After the end, the buttons that become free would drown the last words. */
const lastOnesLaterMs = 500;

/** What comes close together is said together: one sentence would take the place of the other before it is heard. */
function useSaidTogether() {
  const [sentence, say] = useState<string | null>(null);
  const waiting = useRef<string[]>([]);
  const timer = useRef<ReturnType<typeof setTimeout> | undefined>(undefined);
  const sayWithin = (ms: number, words: readonly string[]) => {
    waiting.current.push(...words.filter((text) => text !== ''));
    if (waiting.current.length === 0 || timer.current !== undefined) return;
    timer.current = setTimeout(() => {
      timer.current = undefined;
      say(waiting.current.splice(0).join('\n'));
    }, ms);
  };
  const sayAfter = (ms: number, words: readonly string[]) => {
    clearTimeout(timer.current);
    timer.current = undefined;
    sayWithin(ms, words);
  };
  return { sentence, sayWithin, sayAfter };
}

/** An answer for whoever hears the screen. The log itself would begin anew with nearly every word. */
export function HeardAnswer({ answer }: { readonly answer: AnswerEntry | undefined }) {
  const t = useTexts();
  const { sentence, sayWithin, sayAfter } = useSaidTogether();
  /** Of the answer under way. */
  const teller = useRef<Teller | null>(null);
  const follow = useEffectEvent(() => {
    if (teller.current && teller.current.key !== answer?.key) {
      teller.current = null;
      sayAfter(lastOnesLaterMs, [t('chatgpt.questionBack')]);
    }
    const isStreaming = answer?.status === 'streaming';
    if (isStreaming && !teller.current) {
      teller.current = new Teller(answer.key);
      sayAfter(0, [t('chatgpt.answering')]);
    }
    // An answer that was there before nobody has waited for.
    if (!answer || !teller.current) return;
    const words = teller.current.next(answer);
    if (isStreaming) {
      sayWithin(paragraphsWithinMs, words);
      return;
    }
    teller.current = null;
    const { status, failure } = answer;
    const reason = failure ? zuzChatErrorText(failure) : t('chatgpt.interrupted');
    sayAfter(lastOnesLaterMs, status === 'failed' ? [...words, reason] : words);
  });
  useEffect(() => follow(), [answer]);
  return <SaidOnce sentence={sentence} />;
}
