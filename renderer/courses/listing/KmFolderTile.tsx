/*
 * Draws one folder-like entry as a single button with the role of an option: the coloured block,
 * the title with its mark for new content, the meta line, and a lock or chevron at the end. The
 * caller decides through tabIndex whether Tab reaches it, and a click goes straight to onOpen.
 */
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import styles from './KmFolderTile.module.css';
import { KmIcon } from './KmIcon';
import { KmTile } from './KmTile';
import { NewTag } from './NewTag';
import { truncates, useOverflowTooltip } from './useOverflowTooltip';

export interface KmFolderTileProps {
  readonly title: string;
  readonly description?: string | undefined;
  readonly meta: string;
  readonly isNew: boolean;
  /** In place of the folder. */
  readonly icon?: IconName | undefined;
  /**
   * This alone stops clicks. A locked tile shows the lock and its explanation, but still calls
   * onOpen unless it is disabled too.
   */
  readonly disabled: boolean;
  /** The platform shows it, but does not open it yet. */
  readonly locked?: boolean | undefined;
  readonly tabIndex: number;
  readonly folderId: string;
  readonly onOpen: () => void;
}

/** A course, a group or a folder to open. */
export function KmFolderTile(props: KmFolderTileProps) {
  const { title, description, meta, isNew, icon, disabled, locked = false, tabIndex, folderId, onOpen } = props;
  const t = useTexts();
  // The two results belong together: the props go on the button, and the tooltip is drawn inside
  // it.
  const { anchorProps, tooltip } = useOverflowTooltip<HTMLButtonElement>(
    <>
      <strong>{title}</strong>
      {description && <span>{description}</span>}
    </>,
  );
  // Opening leaves nothing chosen, so aria-selected stays false. The anchor props come last and
  // would win over a prop of the same name above them.
  return (
    <button
      type="button"
      role="option"
      aria-selected={false}
      className={styles.folder}
      data-folder-id={folderId}
      tabIndex={tabIndex}
      disabled={disabled}
      title={locked ? t('courses.km.locked') : undefined}
      onClick={onOpen}
      {...anchorProps}
    >
      <KmTile className={styles.tile} kind="folder" glyph="folder" icon={icon} />
      <span className={styles.text}>
        <span className={styles.title}>
          <span {...truncates}>{title}</span>
          {isNew && <NewTag />}
        </span>
        <span className={styles.meta}>{meta}</span>
      </span>
      {locked ? <Icon name="lock" /> : <KmIcon name="chevR" />}
      {tooltip}
    </button>
  );
}
