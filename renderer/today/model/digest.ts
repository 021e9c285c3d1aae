import type { AttentionEntry } from '../../../bridge/workspace';

interface Row {
  readonly key: string;
  /** A navigation target as text. */
  readonly target: string;
  readonly firstSeen: number;
}

/** Something new, as one row of Today. */
export type DigestRow =
  | (Row & { readonly kind: 'result'; readonly name?: string | undefined })
  | (Row & { readonly kind: 'notices' })
  | (Row & {
      readonly kind: 'folder';
      readonly title?: string | undefined;
      /** The titles of the course and the folders around it, the outermost first. */
      readonly parents: readonly string[];
      /** How many files are new in it. */
      readonly files: number;
    });
type FolderRow = Extract<DigestRow, { readonly kind: 'folder' }>;

/** The areas that show what a row tells of. */
const sections = { result: 'exams', notices: 'today', folder: 'courses' } as const;
export type DigestSection = (typeof sections)[DigestRow['kind']];

export interface Digest {
  readonly rows: readonly DigestRow[];
  readonly hidden: number;
  readonly hiddenSection: DigestSection | null;
}

const newestFirst = (rows: Iterable<DigestRow>): readonly DigestRow[] =>
  [...rows].sort((one, other) => other.firstSeen - one.firstSeen);

/** "Netze · bestanden" names the exam "Netze". */
function examName(label: string): string {
  const end = label.indexOf(' · ');
  return end > 0 ? label.slice(0, end) : label;
}

/** What is new, each folder and the class's notices once: results first, then notices, then files. */
export function newDigest(attention: readonly AttentionEntry[], limit = 4): Digest {
  const results: DigestRow[] = [];
  const notices: DigestRow[] = [];
  const folders = new Map<string, FolderRow>();
  for (const entry of attention) {
    const { id: key, target, firstSeen } = entry;
    if (entry.kind === 'exams') {
      const name = entry.exam === undefined ? undefined : examName(entry.exam);
      results.push({ kind: 'result', key, target, firstSeen, name });
    } else if (entry.kind === 'notices') {
      notices.push({ kind: 'notices', key, target, firstSeen });
    } else if (entry.kind === 'materials') {
      const before = folders.get(target);
      const named = before?.title === undefined ? entry.folder : undefined;
      folders.set(target, {
        kind: 'folder',
        key: target,
        target,
        firstSeen: Math.max(firstSeen, before?.firstSeen ?? 0),
        files: (before?.files ?? 0) + 1,
        title: named?.title ?? before?.title,
        parents: named?.path.slice(0, -1).map(({ title }) => title) ?? before?.parents ?? [],
      });
    }
  }
  const all = [...newestFirst(results), ...notices.slice(0, 1), ...newestFirst(folders.values())];
  const [next] = all.slice(limit);
  return {
    rows: all.slice(0, limit),
    hidden: Math.max(0, all.length - limit),
    hiddenSection: next ? sections[next.kind] : null,
  };
}
