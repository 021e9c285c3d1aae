import { classWords } from './classWords';
import './ListRow.css';
import './SkeletonRow.css';

interface SkeletonRowProps {
  readonly className?: string | undefined;
  /** The shape of what will lead the row. */
  readonly leading?: 'badge' | 'kw' | 'code' | undefined;
  readonly lines?: 1 | 2 | undefined;
  /** Hides the row from assistive technology. */
  readonly hidden?: boolean | undefined;
}

/** Holds a row's place while the list loads. */
export const SkeletonRow = ({ className, leading = 'badge', lines = 2, hidden }: SkeletonRowProps) => (
  <div className={classWords('row', className, 'is-skeleton')} aria-hidden={hidden}>
    <span className={`skeleton is-${leading}`} />
    <span className="row-text">
      <span className="skeleton is-line" />
      {lines === 2 && <span className="skeleton is-line is-short" />}
    </span>
  </div>
);
