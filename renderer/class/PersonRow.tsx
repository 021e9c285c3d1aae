import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { ListRow } from '../kit/ListRow';
import { useTexts } from '../kit/texts/texts';
import type { Person } from '../workspace/handovers';
import { Avatar } from './Avatar';
import styles from './PersonRow.module.css';

interface PersonRowProps {
  readonly name: string;
  readonly login?: string | undefined;
  readonly isSelf: boolean;
  /** Missing where nothing can be written. */
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
}

/** Someone of the class, and the way to write to them. */
export function PersonRow({ name, login, isSelf, onWriteTo }: PersonRowProps) {
  const t = useTexts();
  const label = t('notices.messageTo', { name });
  return (
    <ListRow kind="static" leading={<Avatar name={name} />} title={name} truncates className={styles.person}>
      {isSelf && <span className={styles.self}>{t('notices.you')}</span>}
      {!isSelf && onWriteTo && (
        <ActionButton
          type="button"
          className="btn-sm ghost"
          aria-label={label}
          title={label}
          onClick={() => onWriteTo({ name, ...(login !== undefined && { login }) })}
        >
          <Icon name="mail" />
          <span className={styles.word}>{t('notices.message')}</span>
        </ActionButton>
      )}
    </ListRow>
  );
}
