import type { ComponentPropsWithRef, ReactNode } from 'react';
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
  const whole = (text: ReactNode) => (truncates && typeof text === 'string' ? text : undefined);
  const content = (
    <>
      {leading}
      <span className="row-text">
        <span className="row-title" title={whole(title)}>
          {typeof title === 'string' ? <span>{title}</span> : title}
        </span>
        {description !== undefined && description !== null && description !== '' && (
          <span className="row-description" title={whole(description)}>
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
