import type { CSSProperties } from 'react';
import { Chip } from '../../kit/Chip';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { ownNewFiles, type CourseTreeNode } from '../model/courseTree';
import { lookOfType } from '../model/objects';
import { placeOf, type Path } from '../model/screenState';
import styles from './CourseTree.module.css';

export interface TreeState {
  /** The open level. */
  readonly current: string | undefined;
  readonly expanded: ReadonlySet<string>;
  readonly onToggle: (path: Path) => void;
  readonly onOpen: (path: Path) => void;
}

interface TreeItemProps extends TreeState {
  readonly node: CourseTreeNode;
  readonly depth: number;
}

type Depth = CSSProperties & { readonly '--depth': number };

/** A level of the tree with what is unfolded below it. */
export function TreeItem({ node, depth, ...tree }: TreeItemProps) {
  const t = useTexts();
  const { refId, title, type, path, locked = false, isClass, children } = node;
  const foldable = children !== undefined && children.length > 0;
  const open = foldable && tree.expanded.has(placeOf(path));
  const unread = children === undefined && !locked;
  const hint = unread ? t('courses.tree.unread', { title }) : title;
  const newFiles = ownNewFiles(node, open);
  const indent: Depth = { '--depth': depth };
  return (
    <li>
      <div className={styles.row} style={indent} data-current={refId === tree.current || undefined}>
        {foldable ? (
          <button
            type="button"
            className={styles.toggle}
            aria-expanded={open}
            aria-label={t(open ? 'courses.tree.collapse' : 'courses.tree.expand', { title })}
            onClick={() => tree.onToggle(path)}
          >
            <Icon name="chevron" size={12} />
          </button>
        ) : (
          <span className={styles.toggle} data-unread={unread || undefined} aria-hidden>
            {unread && <Icon name="chevron" size={12} />}
          </span>
        )}
        <button
          type="button"
          className={styles.open}
          aria-current={refId === tree.current ? 'page' : undefined}
          title={locked ? t('courses.km.locked') : hint}
          disabled={locked}
          onClick={() => tree.onOpen(path)}
        >
          <Icon name={locked ? 'lock' : lookOfType(type).icon} />
          <span className={styles.name}>{title}</span>
          {isClass && <Chip className={styles.class}>{t('courses.yourClass')}</Chip>}
          {newFiles > 0 && <span className={styles.new}>{t('nav.hint.new', { count: newFiles })}</span>}
        </button>
      </div>
      {open && (
        <ul>
          {children.map((child) => (
            <TreeItem key={child.refId} node={child} depth={depth + 1} {...tree} />
          ))}
        </ul>
      )}
    </li>
  );
}
