import { ActionButton } from '../../kit/ActionButton';
import { useTexts } from '../../kit/texts';
import { DiscGlyph } from './DiscGlyph';

/** The search has found no exam. */
export function ExamsEmpty({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTexts();
  return (
    <div className="state-message">
      <DiscGlyph name="nothing" size={28} />
      <strong>{t('exams.discovery.emptyTitle')}</strong>
      <p>{t('exams.empty')}</p>
      <ActionButton type="button" autoFocus onClick={onRetry}>
        {t('common.retry')}
      </ActionButton>
    </div>
  );
}
