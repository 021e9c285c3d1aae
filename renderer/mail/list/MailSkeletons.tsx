import { SkeletonRow } from '../../kit/SkeletonRow';
import { useTexts } from '../../kit/texts/texts';

const rows = 6;

/** Holds the list's place until the mails are there. */
export function MailSkeletons() {
  const t = useTexts();
  return (
    <div role="status" aria-busy aria-label={t('mail.loading')}>
      {Array.from({ length: rows }, (_, at) => (
        <SkeletonRow key={at} hidden />
      ))}
    </div>
  );
}
