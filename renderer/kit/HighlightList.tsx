/*
 * Lists a release's highlights, taking each title and text from the translations under the note's
 * key. That key also identifies the item to React, so a release must not name a note twice.
 */
import type { TextKey } from '../../texts';
import type { IconName } from './icons';
import { NoticeItem } from './NoticeItem';
import { useTexts } from './texts/texts';
import type { Tint } from './look/tints';

/**
 * Picks the note out of a text key: "changelog.notes.abc.title" gives "abc", and keys of another
 * shape drop out as never.
 */
type NoteIn<Key> = Key extends `changelog.notes.${infer Note}.title` ? Note : never;

export interface Release {
  readonly version: string;
  readonly highlights: readonly {
    /** Where the note's title and text stand below "changelog.notes". */
    readonly key: NoteIn<TextKey>;
    readonly icon: IconName;
    readonly tint: Tint;
  }[];
}

/** What is new in one release. */
export function HighlightList({ release }: { readonly release: Release }) {
  const t = useTexts();
  return (
    <ul className="highlight-list">
      {release.highlights.map(({ key, icon, tint }, index) => (
        <NoticeItem
          key={key}
          index={index}
          icon={icon}
          tint={tint}
          title={t(`changelog.notes.${key}.title`)}
          text={t(`changelog.notes.${key}.text`)}
        />
      ))}
    </ul>
  );
}
