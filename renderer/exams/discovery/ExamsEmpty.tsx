import { useEffect, useLayoutEffect, useRef } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { focusHeading } from '../../kit/page/focusHeading';
import { useTexts } from '../../kit/texts/texts';
import { DiscGlyph } from './DiscGlyph';

interface ExamsEmptyProps {
  /** A search has just ended that the trainee may have waited for. */
  readonly searched: boolean;
  readonly onRetry: () => void;
}

/** The search has found no exam. */
export function ExamsEmpty({ searched, onRetry }: ExamsEmptyProps) {
  const t = useTexts();
  const retry = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    // Whoever waited here can go on at once; whoever is elsewhere in the window stays there.
    if (searched && document.activeElement?.matches('body, h1')) retry.current?.focus();
  }, [searched]);
  // Whoever stands on the button when it goes, at once or with the first exam, waits at the heading.
  useLayoutEffect(() => {
    const button = retry.current;
    return () => {
      if (document.activeElement === button) focusHeading();
    };
  }, []);
  return (
    <div className="state-message">
      <DiscGlyph name="nothing" size={28} />
      <strong>{t('exams.discovery.emptyTitle')}</strong>
      <p>{t('exams.empty')}</p>
      <ActionButton ref={retry} type="button" onClick={onRetry}>
        {t('common.retry')}
      </ActionButton>
    </div>
  );
}
