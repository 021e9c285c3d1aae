/*
 * Fills the command bar above the list of courses with a count, the total of what is new and a
 * search field. It keeps no state of its own: each change of the text goes up as a partial change
 * with rootQuery alone, and the new text comes back through state.
 */
import { useTexts } from '../../kit/texts/texts';
import { CommandBar, Count, NewTotal, type BarProps } from './CommandBar';
import { SearchField } from './SearchField';

/** Above the trainee's courses. */
export function CoursesCommandBar({
  state,
  onChange,
  newTotal,
  searchRef,
  count,
}: BarProps & { readonly count: number }) {
  const t = useTexts();
  return (
    <CommandBar
      counts={
        <>
          <Count count={count} word={t('courses.km.coursesWord', { count })} />
          <NewTotal count={newTotal} />
        </>
      }
      search={
        <SearchField
          inputRef={searchRef}
          label={t('courses.km.searchRootPlaceholder')}
          scope={t('nav.myCourses')}
          hint={t('courses.km.searchRootHint')}
          query={state.rootQuery}
          onQuery={(rootQuery) => onChange({ rootQuery })}
        />
      }
    />
  );
}
