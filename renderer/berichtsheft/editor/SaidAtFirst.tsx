import { useState } from 'react';
import { SaidOnce } from '../../kit/SaidOnce';

/** Says a sentence as it comes up, and not once more with each letter that changes it. */
export function SaidAtFirst({ sentence }: { readonly sentence: string | null }) {
  const [first, setFirst] = useState<string | null>(null);
  if ((sentence === null) !== (first === null)) setFirst(sentence);
  return <SaidOnce sentence={first} />;
}
