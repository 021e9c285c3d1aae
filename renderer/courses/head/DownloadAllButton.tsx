/*
 * Draws the button that takes the whole open level, and starts the download by handing refId and
 * title to the start function it was given. While that download is running the button is disabled
 * and busy, so a second click cannot start it again.
 */
import type { RepositoryItem } from '../../../bridge/courses';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { CountBadge } from '../../kit/CountBadge';
import { useTexts } from '../../kit/texts/texts';
import type { FolderDownload } from '../actions/useFolderDownload';
import { isContainer, isRefId } from '../model/objects';

interface DownloadAllButtonProps {
  readonly refId: string;
  readonly title: string;
  readonly items: readonly RepositoryItem[];
  readonly download: FolderDownload;
}

/** Takes the open level with everything in it. */
export function DownloadAllButton({ refId, title, items, download: { running, start } }: DownloadAllButtonProps) {
  const t = useTexts();
  // How much there is in folders is not known before they are looked through.
  const files = items.some(isContainer) ? 0 : items.filter(({ id, type }) => type === 'file' && isRefId(id)).length;
  // A count of 0 draws no badge. Three files alone show 3, but three files beside one container
  // show nothing, since 3 would be too low.
  return (
    <ActionButton
      type="button"
      title={t('courses.downloadAllHint')}
      disabled={running}
      aria-busy={running}
      onClick={() => start(refId, title)}
    >
      <BusyIcon busy={running} icon="folderDownload" />
      {t('courses.downloadAll')}
      {files > 0 && <CountBadge variant="button">{files}</CountBadge>}
    </ActionButton>
  );
}
