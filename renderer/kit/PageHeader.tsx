import type { ReactNode, Ref } from 'react';
import { classWords } from './classWords';
import './PageHeader.css';
import { useInTopBar } from './page/topBarSlots';

interface PageHeaderProps {
  readonly as?: 'header' | 'div' | undefined;
  readonly className?: string | undefined;
  readonly title: ReactNode;
  /** Stands beside the title, as a time or a code does. */
  readonly period?: ReactNode;
  readonly headingRef?: Ref<HTMLHeadingElement> | undefined;
  readonly focusable?: boolean | undefined;
  /** The top bar names the page: there the heading is only said, not shown. */
  readonly inBar?: boolean | undefined;
  readonly before?: ReactNode;
  readonly summary?: ReactNode;
  readonly children?: ReactNode;
  readonly actions?: ReactNode;
  readonly after?: ReactNode;
}

/** The head of a page, with its one heading of the first level. */
export function PageHeader({
  as: Element = 'header',
  className,
  title,
  period,
  headingRef,
  focusable = true,
  inBar = false,
  before,
  summary,
  children,
  actions,
  after,
}: PageHeaderProps) {
  const barNamesPage = useInTopBar() && inBar;
  return (
    <Element className={classWords('page-header', className)}>
      {before}
      <div className="page-heading">
        <h1 ref={headingRef} tabIndex={focusable ? -1 : undefined} className={barNamesPage ? 'is-in-bar' : undefined}>
          {title}
          {period !== undefined && period !== null && <span className="page-period">{period}</span>}
        </h1>
        {children}
        {summary && !barNamesPage && <p className="page-summary">{summary}</p>}
      </div>
      {actions && <div className="page-actions">{actions}</div>}
      {after}
    </Element>
  );
}
