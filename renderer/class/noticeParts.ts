import { useEffect, useState } from 'react';

/** The first half of the text's SHA-256, as the main process remembers the parts that changed. */
export async function noticePartFingerprint(text: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));
  return Array.from(digest.subarray(0, 8), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

interface Marked {
  readonly parts: readonly string[];
  readonly changed: readonly string[];
  readonly indexes: ReadonlySet<number>;
}

const none: ReadonlySet<number> = new Set();

/** Which parts of the notices are among the changed ones, by their places. */
export function useChangedNoticeParts(parts: readonly string[], changed: readonly string[]): ReadonlySet<number> {
  const [marked, setMarked] = useState<Marked | null>(null);
  useEffect(() => {
    if (parts.length === 0 || changed.length === 0) return;
    let wanted = true;
    void Promise.all(parts.map(noticePartFingerprint)).then((fingerprints) => {
      const indexes = new Set(fingerprints.flatMap((print, at) => (changed.includes(print) ? [at] : [])));
      if (wanted) setMarked({ parts, changed, indexes });
    });
    return () => {
      wanted = false;
    };
  }, [parts, changed]);
  return marked?.parts === parts && marked.changed === changed ? marked.indexes : none;
}
