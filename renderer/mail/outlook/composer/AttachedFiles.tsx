import { ActionButton } from '../../../kit/ActionButton';
import { Icon } from '../../../kit/Icon';
import { IconButton } from '../../../kit/IconButton';
import { useTexts } from '../../../kit/texts/texts';
import { fileLabel } from '../fileLabel';
import type { Composition, CompositionState } from './Composition';
import styles from './OutlookComposer.module.css';

interface AttachedFilesProps {
  readonly composition: Composition;
  readonly state: CompositionState;
}

/** The files of the draft, and those that have not arrived there yet. */
export function AttachedFiles({ composition, state }: AttachedFilesProps) {
  const t = useTexts();
  const { attachments, pending, busy, uncertain } = state;
  if (attachments.length + pending.length === 0) return null;
  const nameAndRemove = (file: Parameters<typeof fileLabel>[0], onRemove: () => void) => (
    <>
      <span>{fileLabel(file, t)}</span>
      <IconButton
        icon="close"
        size="sm"
        label={t('outlook.removeFile', { name: file.name })}
        title={t('outlook.remove')}
        disabled={busy || uncertain !== null}
        onClick={onRemove}
      />
    </>
  );
  return (
    <ul className={styles.files}>
      {attachments.map((file) => (
        <li key={file.id} className={styles.file}>
          <Icon name="paperclip" />
          {nameAndRemove(file, () => void composition.removeFile(file.id))}
        </li>
      ))}
      {pending.map((file, at) => (
        <li key={`${at} ${file.name}`} className={styles.file} data-pending>
          <Icon name="hourglass" />
          {nameAndRemove(file, () => void composition.leaveOut(file))}
        </li>
      ))}
      {pending.length > 0 && !busy && (
        <li>
          <ActionButton
            type="button"
            className="btn-sm"
            disabled={uncertain !== null}
            onClick={() => void composition.upload(pending)}
          >
            {t('outlook.retryFiles')}
          </ActionButton>
        </li>
      )}
    </ul>
  );
}
