/*
 * Draws the discuss offer of a file as one button, which is blocked both while this file is being
 * handed over and while another has its turn.
 */
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { useTexts } from '../../kit/texts/texts';
import type { ItemOffers } from './itemOffers';
import styles from './KmDetailPanel.module.css';

interface DiscussButtonProps extends NonNullable<ItemOffers['discuss']> {
  readonly title: string;
}

/** Hands the chosen file to the chat. */
export function DiscussButton({ title, busy, waits = false, onClick }: DiscussButtonProps) {
  const t = useTexts();
  // Waiting disables the button without marking it busy: aria-busy, the icon and the text follow
  // busy alone.
  return (
    <ActionButton
      type="button"
      className={`ghost ${styles.discuss ?? ''}`}
      aria-label={t('courses.discussFile', { title })}
      title={t('courses.discuss')}
      disabled={busy || waits}
      aria-busy={busy}
      onClick={onClick}
    >
      <BusyIcon busy={busy} icon="chat" />
      {t(busy ? 'courses.discussPreparing' : 'courses.discuss')}
    </ActionButton>
  );
}
