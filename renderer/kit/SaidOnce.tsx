import { useEffect, useRef, useState } from 'react';
import { onDialogsChanged, topmostDialog } from './page/dialogs';
import { Said } from './Said';

const heardWithinMs = 3000;

interface SaidOnceProps {
  readonly sentence: string | null;
  /** Cannot wait until whatever is being read out has ended. */
  readonly urgent?: boolean;
}

/**
 * Says each new sentence once, to whoever hears the screen; what stands there at first is not news. The line is always
 * there, since words that come together with their line are missed, and soon empty again: when a dialog closes, every
 * filled status would be read out as new. What comes below a dialog waits for that.
 */
export function SaidOnce({ sentence, urgent = false }: SaidOnceProps) {
  const [last, setLast] = useState(sentence);
  const [said, setSaid] = useState('');
  const line = useRef<HTMLSpanElement>(null);
  if (sentence !== last) {
    setLast(sentence);
    setSaid(sentence ?? '');
  }
  useEffect(() => {
    if (said === '') return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const follow = () => {
      clearTimeout(timer);
      const dialog = topmostDialog();
      if (!dialog || dialog.contains(line.current)) timer = setTimeout(() => setSaid(''), heardWithinMs);
    };
    follow();
    const stop = onDialogsChanged(follow);
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [said]);
  return (
    <Said ref={line} role="status" aria-live={urgent ? 'assertive' : undefined}>
      {said}
    </Said>
  );
}
