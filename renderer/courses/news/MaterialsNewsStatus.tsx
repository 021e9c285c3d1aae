import { useContext } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Notice } from '../../kit/Notice';
import { useTexts } from '../../kit/texts/texts';
import { SignInNoticeContext } from '../../workspace/signInNotice';
import type { MaterialsSnapshot } from './useMaterialsRetry';

interface MaterialsNewsStatusProps {
  readonly materials: MaterialsSnapshot | undefined;
  readonly retrying: boolean;
  readonly onRetry: () => void;
}

/** Says that nobody looks for new files, since the courses are too large for that, and offers another try. */
export function MaterialsNewsStatus({ materials, retrying, onRetry }: MaterialsNewsStatusProps) {
  const t = useTexts();
  const expired = useContext(SignInNoticeContext) !== null;
  const paused = materials?.capability === 'too-large' && materials.mode !== 'off';
  if (!paused && !retrying) return null;
  const hint = t('materialsNews.retryHint');
  return (
    <Notice
      tone="info"
      icon="info"
      action={
        <ActionButton type="button" className="btn-sm" title={hint} disabled={retrying || expired} onClick={onRetry}>
          <BusyIcon busy={retrying} icon="refresh" />
          {t('materialsNews.retry')}
        </ActionButton>
      }
    >
      <strong>{t('materialsNews.paused')}</strong>
      <p>{retrying ? t('materialsNews.retrying') : `${t('materialsNews.pausedDetail')} ${hint}`}</p>
    </Notice>
  );
}
