/*
 * Lays out one heading line: an optional icon, the title, a count and a chip. The id and the
 * focusable flag go on the heading element itself, so it can name a region or take the focus.
 */
import type { ReactNode } from 'react';
import { CountBadge } from './CountBadge';
import { Icon } from './Icon';
import type { IconName } from './icons';
import './SectionHeader.css';

export interface SectionHeaderProps {
  /** The heading's id. */
  readonly id?: string | undefined;
  readonly title: string;
  readonly icon?: IconName | undefined;
  /**
   * Only undefined hides the badge; a count of 0 is shown.
   */
  readonly count?: number | string | undefined;
  /** A mark after the title. */
  readonly chip?: ReactNode;
  /** Whether a program can move the focus here. */
  readonly focusable?: boolean | undefined;
  readonly level?: 2 | 3 | 4 | undefined;
}

export function SectionHeader({ id, title, icon, count, chip, focusable = false, level = 2 }: SectionHeaderProps) {
  // Level 3 gives "h3", which JSX then uses as the element's tag.
  const Heading = `h${level}` as const;
  return (
    <div className="section-header">
      {icon && <Icon name={icon} />}
      <Heading id={id} tabIndex={focusable ? -1 : undefined}>
        {title}
      </Heading>
      {count !== undefined && <CountBadge>{count}</CountBadge>}
      {chip}
    </div>
  );
}
