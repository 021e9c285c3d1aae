import { useEffect, useId, useRef } from 'react';
import type { UpdateState } from '../../../bridge/updates';
import { ActionButton } from '../../kit/ActionButton';
import { BrandMark } from '../../kit/BrandMark';
import { Modal } from '../../kit/Modal';
import { useTexts } from '../../kit/texts/texts';
import { downloadPage, openInBrowser } from '../../kit/addresses';
import { formatMegabytes } from './formatMegabytes';
import './UpdateScreen.css';

interface UpdateScreenProps {
  readonly update: UpdateState;
  /** Null until it is known. */
  readonly runningVersion: string | null;
  /** Nobody can sign in before the update: it cannot be put off. */
  readonly versionBlocked: boolean;
  readonly onDefer: () => void;
  readonly onDismissFailure: () => void;
}

/**
 * Covers the window while an update installs, or after one has failed; Escape does not close it. While the installer
 * runs, a picture of this screen goes on where the window stopped: the class names and the cycles are part of that.
 */
export function UpdateScreen(props: UpdateScreenProps) {
  const { phase, step } = props.update;
  const heading = useId();
  const dialog = useRef<HTMLDialogElement>(null);
  const open = phase === 'applying' || phase === 'failed';
  const shown = phase === 'failed' ? 'failed' : (step ?? 'install');

  useEffect(() => {
    // A step's button may go while it has the focus. After a failure the button that leads on takes it by itself.
    if (open && shown !== 'failed') dialog.current?.focus();
  }, [open, shown]);

  return (
    <Modal open={open} labelledBy={heading} closedBy="none" className="update-screen" ref={dialog} onClose={() => {}}>
      <div className="update-drag" />
      <div className="update-card" data-step={shown}>
        <span className="update-mark">
          {shown !== 'failed' && <span className="update-halo" />}
          <BrandMark size={72} />
          {shown !== 'failed' && (
            <span className="update-lit">
              <BrandMark size={72} />
            </span>
          )}
        </span>
        {shown === 'failed' ? <Failure {...props} heading={heading} /> : <Progress {...props} heading={heading} />}
      </div>
    </Modal>
  );
}

interface PartProps extends UpdateScreenProps {
  readonly heading: string;
}

function Progress({ update, heading, versionBlocked, onDefer }: PartProps) {
  const t = useTexts();
  const { version, percent, total } = update;
  const downloads = update.step === 'download';
  const done = downloads ? percent : null;
  const known = done !== null && total !== null;
  const hint = known
    ? t('update.progress', { percent: done, size: formatMegabytes(total) })
    : t(downloads ? 'updateScreen.preparing' : 'updateScreen.restartHint');
  return (
    <>
      <h1 id={heading}>{t('updateScreen.title')}</h1>
      <p>{t(downloads ? 'updateScreen.downloading' : 'updateScreen.installing', { version: version ?? '' })}</p>
      <div
        className="update-track"
        role="progressbar"
        aria-labelledby={heading}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={done ?? undefined}
      >
        <span
          className={done === null ? 'update-fill is-endless' : 'update-fill'}
          style={{ width: done ? `${done}%` : undefined }}
        />
      </div>
      <p className="update-hint" aria-live="polite">
        {hint}
      </p>
      {downloads && !versionBlocked && (
        <ActionButton type="button" className="ghost btn-sm" onClick={onDefer}>
          {t('updateScreen.later')}
        </ActionButton>
      )}
    </>
  );
}

function Failure({ heading, runningVersion, onDismissFailure }: PartProps) {
  const t = useTexts();
  return (
    <>
      <h1 id={heading}>{t('updateScreen.failedTitle')}</h1>
      <p>
        {runningVersion === null
          ? t('updateScreen.failedTextUnknown')
          : t('updateScreen.failedText', { version: runningVersion })}
      </p>
      <div className="update-actions">
        <ActionButton type="button" autoFocus className="btn-primary" onClick={onDismissFailure}>
          {t('updateScreen.goOn')}
        </ActionButton>
        <ActionButton type="button" onClick={() => openInBrowser(downloadPage)}>
          {t('update.downloadPage')}
        </ActionButton>
      </div>
    </>
  );
}
