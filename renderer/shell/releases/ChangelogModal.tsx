import { HighlightList, type Release } from '../../kit/HighlightList';
import { NoticeDialog } from '../../kit/NoticeDialog';
import { useTexts } from '../../kit/texts/texts';
import styles from './ChangelogModal.module.css';

interface ChangelogModalProps {
  readonly open: boolean;
  /** The newest first. */
  readonly releases: readonly Release[];
  readonly onClose: () => void;
}

/** Tells what each release brought. */
export function ChangelogModal({ open, releases: [newest, ...earlier], onClose }: ChangelogModalProps) {
  const t = useTexts();
  if (!newest) return null;
  return (
    <NoticeDialog
      open={open}
      mark="sparkles"
      title={t('changelog.title', { version: newest.version })}
      lead={t('changelog.lead')}
      doneLabel={t('changelog.done')}
      onClose={onClose}
    >
      <HighlightList release={newest} />
      {earlier.length > 0 && (
        <section className={styles.earlier}>
          <h3>{t('changelog.earlier')}</h3>
          {earlier.map((release) => (
            <section key={release.version}>
              <h4>v{release.version}</h4>
              <HighlightList release={release} />
            </section>
          ))}
        </section>
      )}
    </NoticeDialog>
  );
}
