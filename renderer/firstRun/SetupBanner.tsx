import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts/texts';
import styles from './SetupBanner.module.css';
import type { SetupMessage } from './setupState';

interface SetupBannerProps {
  /** The setup has begun already. */
  readonly resumes: boolean;
  readonly message: SetupMessage | null;
  readonly onOpen: () => void;
  readonly onLater: () => void;
}

/** Stands above the areas as long as the setup waits for somebody to begin it or to go on. */
export function SetupBanner({ resumes, message, onOpen, onLater }: SetupBannerProps) {
  const t = useTexts();
  return (
    <div className={styles.banner}>
      <Icon name="graduationCap" />
      <p role={message ? 'alert' : undefined}>{t(`firstRun.${message ?? 'offerTitle'}`)}</p>
      <ActionButton type="button" className="ghost" onClick={onLater}>
        {t('firstRun.later')}
      </ActionButton>
      <ActionButton type="button" className="btn-primary" onClick={onOpen}>
        {t(resumes ? 'firstRun.resume' : 'firstRun.start')}
      </ActionButton>
    </div>
  );
}
