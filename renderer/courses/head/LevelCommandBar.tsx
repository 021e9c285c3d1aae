/*
 * Fills the command bar for an open level: the choices of view, order and filter, the counts, and
 * a search within the level. The counts come from the items as handed in, so a search or filter
 * does not change them. Edits go up through onChange and return in state.
 */
import type { RepositoryItem } from '../../../bridge/courses';
import { useTexts } from '../../kit/texts/texts';
import { splitItems } from '../model/summaries';
import { CommandBar, Count, Kinds, NewTotal, type BarProps } from './CommandBar';
import { LevelLooks } from './LevelLooks';
import { SearchField } from './SearchField';

interface LevelBarProps extends BarProps {
  readonly title: string;
  readonly items: readonly RepositoryItem[];
}

/** Above what a course, group or folder holds. */
export function LevelCommandBar({ state, onChange, newTotal, searchRef, title, items }: LevelBarProps) {
  const t = useTexts();
  const { folders, files } = splitItems(items);
  // In a level of 8 items with 2 folders and 5 files this names 2 and 5. The one left over is
  // neither, and shows only in the total of 8.
  const split = `${t('courses.folderCount', { count: folders.length })} · ${t('courses.fileCount', { count: files.length })}`;
  return (
    <CommandBar
      looks={<LevelLooks {...state} onChange={onChange} />}
      counts={
        <>
          <Count
            count={items.length}
            word={t('courses.km.objectsWord', { count: items.length })}
            hint={t('courses.km.objectsHint')}
          />
          <NewTotal count={newTotal} />
          <Kinds>{split}</Kinds>
        </>
      }
      search={
        <SearchField
          inputRef={searchRef}
          label={t('courses.km.searchPlaceholder')}
          scope={title}
          hint={t('courses.km.searchHint')}
          query={state.query}
          onQuery={(query) => onChange({ query })}
        />
      }
    />
  );
}
