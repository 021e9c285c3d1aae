import type { RepositoryItem } from '../../../bridge/courses';
import { IconButton } from '../../kit/IconButton';
import type { PathEntry } from '../../kit/path';
import { RefreshButton } from '../../kit/RefreshButton';
import { useTexts } from '../../kit/texts/texts';
import { TopBarContent } from '../../kit/TopBarContent';
import { lookOfType } from '../model/objects';
import type { Path } from '../model/screenState';

interface CoursesBarProps {
  readonly path: Path;
  /** How many courses there are; undefined until that is known. */
  readonly courses: number | undefined;
  readonly treeShown: boolean;
  readonly onTree: () => void;
  readonly asking: boolean;
  readonly onRefresh: () => void;
  readonly onOpen: (path: Path) => void;
  /** Shown on a page of its own, over its level. */
  readonly file: RepositoryItem | null;
  readonly onLeaveFile: () => void;
}

/** Where the open level lies, and what the top bar offers for it. */
export function CoursesBar(props: CoursesBarProps) {
  const { path, courses, treeShown, onTree, asking, onRefresh, onOpen, file, onLeaveFile } = props;
  const t = useTexts();
  const entries: readonly PathEntry[] = [
    {
      key: 'home',
      label: t(path.length > 0 ? 'nav.myCourses' : 'nav.courses'),
      icon: 'book',
      onSelect: () => onOpen([]),
    },
    ...path.map(({ refId, title, type }, at) => ({
      key: refId,
      label: title,
      icon: lookOfType(type).icon,
      onSelect: file && at === path.length - 1 ? onLeaveFile : () => onOpen(path.slice(0, at + 1)),
    })),
    ...(file ? [{ key: 'file', label: file.title, icon: 'eye', inPage: true } as const] : []),
  ];
  return (
    <TopBarContent
      path={entries}
      // Where there is a list, the bar above it counts.
      summary={path.length === 0 && courses === 0 ? t('courses.courseCount', { count: 0 }) : undefined}
      actions={
        !file && (
          <>
            <IconButton
              icon="panel"
              label={t(treeShown ? 'courses.tree.hide' : 'courses.tree.show')}
              active={treeShown}
              aria-pressed={treeShown}
              onClick={onTree}
            />
            <RefreshButton disabled={asking} busy={asking} onClick={onRefresh} />
          </>
        )
      }
    />
  );
}
