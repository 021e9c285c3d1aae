import { useEffect, useState } from 'react';
import { Said } from './Said';

const heardWithinMs = 3000;

/**
 * Says each new sentence once, to whoever hears the screen; what stands there at first is not news. The line is always
 * there, since words that come together with their line are missed, and soon empty again: when a dialog closes, every
 * filled status would be read out as new.
 */
export function SaidOnce({ sentence }: { readonly sentence: string | null }) {
  const [last, setLast] = useState(sentence);
  const [said, setSaid] = useState('');
  if (sentence !== last) {
    setLast(sentence);
    setSaid(sentence ?? '');
  }
  useEffect(() => {
    if (said === '') return;
    const timer = setTimeout(() => setSaid(''), heardWithinMs);
    return () => clearTimeout(timer);
  }, [said]);
  return <Said role="status">{said}</Said>;
}
