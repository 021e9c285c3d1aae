import type { ComponentPropsWithRef, PointerEvent, ReactNode } from 'react';
import { classWords } from './classWords';
import './ListRow.css';

export interface ListRowProps extends Omit<ComponentPropsWithRef<'button'>, 'title'> {
  /** Only a "button" can be pressed; the others take no handlers. */
  readonly kind?: 'button' | 'static' | 'note' | undefined;
  readonly busy?: boolean | undefined;
  /** Leads the row, mostly a badge. */
  readonly leading?: ReactNode | undefined;
  readonly title: ReactNode;
  readonly description?: ReactNode | undefined;
  /** Title and description may be cut off; a pointer shows them whole. */
  readonly truncates?: boolean | undefined;
  /** What the row ends with: an action, a mark, a time. */
  readonly children?: ReactNode | undefined;
}

/** A line that is cut off tells its whole text in a tooltip. */
function tellWhole({ currentTarget: line }: PointerEvent<HTMLElement>): void {
  const isCut = [line, ...line.children].some((part) => part.scrollWidth > part.clientWidth);
  line.title = isCut ? line.textContent : '';
}

/** One row of a list. */
export function ListRow({
  kind = 'button',
  busy = false,
  leading,
  title,
  description,
  truncates,
  className,
  children,
  ...rest
}: ListRowProps) {
  const pointed = truncates ? tellWhole : undefined;
  const content = (
    <>
      {leading}
      <span className="row-text">
        <span className="row-title" onPointerEnter={pointed}>
          {typeof title === 'string' ? <span>{title}</span> : title}
        </span>
        {description !== undefined && description !== null && description !== '' && (
          <span className="row-description" onPointerEnter={pointed}>
            {description}
          </span>
        )}
      </span>
      {children}
    </>
  );
  const words = classWords('row', className, busy && 'is-busy', kind !== 'button' && 'is-static');
  if (kind === 'static') return <div className={words}>{content}</div>;
  if (kind === 'note') return <p className={words}>{content}</p>;
  return (
    <button type="button" {...rest} className={words}>
      {content}
    </button>
  );
}
