/*
 * Draws up to four buttons from an item's offers: load the preview, open, download, and the one
 * action of an item that is not a file. A missing offer leaves out its button, and each button
 * carries its own busy mark. Clicks go to the handlers in the offers, save for loading, which goes
 * to onLoad so that the parent can also move the focus.
 */
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { useTexts } from '../../kit/texts/texts';
import { canLoad, type ItemOffers } from './itemOffers';
import styles from './KmDetailPanel.module.css';

interface ItemActionsProps {
  readonly offers: ItemOffers;
  readonly disabled: boolean;
  readonly onLoad: () => void;
}

/** The buttons for the chosen item, the likeliest next step first. */
export function ItemActions({ offers: { preview, open, download, action }, disabled, onLoad }: ItemActionsProps) {
  const t = useTexts();
  // Stays true while the preview loads, so the button keeps its place and shows that it is busy.
  // It goes once the entry is 'done', even if the result is a failure.
  const loads = canLoad(preview);
  const loading = preview?.entry.state === 'loading';
  if (!loads && !open && !download && !action) return null;
  // The disabled prop blocks open, download and action, but not loading the preview. Open has the
  // primary look just when no load button stands before it.
  return (
    <div className={styles.actions}>
      {loads && (
        <ActionButton
          type="button"
          className={`btn-primary ${styles.load ?? ''}`}
          disabled={loading}
          aria-busy={loading}
          onClick={onLoad}
        >
          <BusyIcon busy={loading} icon="eye" />
          {t(loading ? 'courses.km.stateLoading' : 'courses.km.loadPreview')}
        </ActionButton>
      )}
      {open && (
        <ActionButton
          type="button"
          className={loads ? '' : 'btn-primary'}
          title={t('courses.openFileHint')}
          disabled={disabled || open.busy}
          aria-busy={open.busy}
          onClick={open.onClick}
        >
          <BusyIcon busy={open.busy} icon="externalLink" />
          {t(open.busy ? 'courses.downloading' : 'courses.km.openExternal')}
        </ActionButton>
      )}
      {download && (
        <ActionButton
          type="button"
          title={t('preview.downloadHint')}
          disabled={disabled || download.busy || download.waits}
          aria-busy={download.busy}
          onClick={download.onClick}
        >
          <BusyIcon busy={download.busy} icon="download" />
          {t('courses.downloadFile')}
        </ActionButton>
      )}
      {action && (
        <ActionButton
          type="button"
          className={`btn-primary ${styles.whole ?? ''}`}
          disabled={disabled || action.busy}
          aria-busy={action.busy}
          onClick={action.onClick}
        >
          <BusyIcon busy={action.busy} icon="externalLink" />
          {action.label}
        </ActionButton>
      )}
    </div>
  );
}
