/*
 * Maps the short icon names used among the courses to the icons of the kit and draws the one asked
 * for.
 */
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';

/**
 * The type of the names is taken from these keys, so a new entry widens it by itself, and
 * satisfies rejects a value that is no icon of the kit. Several names may share one icon, as pdf
 * and doc do.
 */
const glyphs = {
  folder: 'folder',
  file: 'file',
  pdf: 'fileText',
  doc: 'fileText',
  ppt: 'blackboard',
  img: 'image',
  zip: 'fileZip',
  chevR: 'chevron',
  chevD: 'chevronDown',
  download: 'download',
  eye: 'eye',
  ext: 'externalLink',
  full: 'zoomIn',
  close: 'close',
  search: 'search',
} as const satisfies Readonly<Record<string, IconName>>;

export type KmIconName = keyof typeof glyphs;

interface KmIconProps {
  readonly name: KmIconName;
  readonly className?: string | undefined;
  readonly size?: number | undefined;
}

/** An icon by what it stands for among the courses. */
export const KmIcon = ({ name, className, size }: KmIconProps) => (
  <Icon name={glyphs[name]} className={className} size={size} />
);
