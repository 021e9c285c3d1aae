import { BusyIcon } from '../../kit/BusyIcon';
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import type { CourseTreeNode } from '../model/courseTree';
import type { Path } from '../model/screenState';
import styles from './CourseTree.module.css';
import { TreeItem, type TreeState } from './TreeItem';

/** A building of the virtual classroom that can be entered. */
export interface Room {
  readonly key: string;
  readonly name: string;
  readonly icon: IconName;
  readonly busy: boolean;
  readonly onEnter: () => void;
}

interface CourseTreeProps extends TreeState {
  readonly nodes: readonly CourseTreeNode[];
  /** The courses are on their way. */
  readonly reading: boolean;
  readonly rooms: readonly Room[];
  readonly onOpen: (path: Path) => void;
}

/** All known courses and folders, beside the list. */
export function CourseTree({ nodes, reading, rooms, ...tree }: CourseTreeProps) {
  const t = useTexts();
  const home = tree.current === undefined;
  return (
    <nav className={styles.tree} aria-label={t('courses.tree.label')}>
      <button
        type="button"
        className={classWords(styles.row, styles.home)}
        aria-current={home ? 'page' : undefined}
        onClick={() => tree.onOpen([])}
      >
        <Icon name="home" />
        <span className={styles.name}>{t('nav.myCourses')}</span>
      </button>
      <ul>
        {nodes.map((node) => (
          <TreeItem key={node.refId} node={node} depth={0} {...tree} />
        ))}
      </ul>
      {reading && nodes.length === 0 && (
        <div className={styles.reading} aria-hidden>
          <span className="skeleton is-line" />
          <span className="skeleton is-line" />
          <span className="skeleton is-line is-short" />
        </div>
      )}
      {rooms.length > 0 && (
        <section role="group" aria-label={t('courses.tree.rooms')}>
          <h2 className={styles.caption}>{t('courses.tree.rooms')}</h2>
          {rooms.map(({ key, name, icon, busy, onEnter }) => (
            <button
              key={key}
              type="button"
              className={classWords(styles.row, styles.home)}
              title={t('courses.buildingHint', { building: name })}
              disabled={busy}
              onClick={onEnter}
            >
              <BusyIcon busy={busy} icon={icon} />
              <span className={styles.name}>{name}</span>
            </button>
          ))}
        </section>
      )}
    </nav>
  );
}
