import { Icon } from '../../kit/Icon';
import { RowList } from '../../kit/RowList';
import { SkeletonRow } from '../../kit/SkeletonRow';
import styles from './Steps.module.css';

interface NoChoicesProps {
  readonly searching: boolean;
  /** Says that nothing was found. */
  readonly text: string;
}

/** Stands in the place of what one could choose from. */
export const NoChoices = ({ searching, text }: NoChoicesProps) =>
  searching ? (
    <RowList busy>
      {[1, 2, 3].map((row) => (
        <SkeletonRow key={row} hidden />
      ))}
    </RowList>
  ) : (
    <div className={styles.nothing}>
      <Icon name="search" size={28} />
      <p>{text}</p>
    </div>
  );
