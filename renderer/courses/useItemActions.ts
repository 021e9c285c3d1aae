/*
 * Turns a level's items into what their rows and details can offer: opening, downloading,
 * discussing and previewing, each with its busy state. Openings pass through one guard that marks
 * the item while the work runs; downloads have a mark of their own. Files that did open are
 * remembered together with the path they were opened from, and the recent list is derived from
 * that memory and what the level readings hold now.
 */
import { useMemo, useState } from 'react';
import type { ZuzChatFile } from '../../bridge/chat';
import type { RepositoryItem } from '../../bridge/courses';
import { previewFormatOfItem } from '../../bridge/preview';
import type { TextKey } from '../../texts';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import type { LaunchLearnSpace } from '../learnSpace/useLearnSpaceLaunch';
import { downloadCourseFile } from '../preview/downloadCourseFile';
import { usePreviewEntries, type PreviewEntries } from '../preview/usePreviewEntries';
import { openCourseFile, openCourseLink } from './actions/openItem';
import { asListedNow, withRecent, type RecentlyOpenedFile } from './actions/recentFiles';
import { useDiscuss } from './actions/useDiscuss';
import { turnOf, type ItemOffers } from './details/itemOffers';
import { isLearnSpace } from './model/learnSpace';
import type { Path } from './model/screenState';
import type { CourseReadings } from './useCourseReadings';

interface Ways extends Pick<CourseReadings, 'contentsOf'> {
  /** Missing where the virtual classroom cannot be started. */
  readonly launch: LaunchLearnSpace | undefined;
  /** Shows a file on a page of its own. */
  readonly showFile: (item: RepositoryItem) => void;
  /** Takes a file to the chat. */
  readonly onDiscuss: (fetching: Promise<ZuzChatFile | null>) => void;
}

export interface ItemActions {
  /** The item whose opening began last and still runs. */
  readonly opening: string | null;
  /** The newest first. */
  readonly recent: readonly RecentlyOpenedFile[];
  /** Opens whatever is not a folder. */
  readonly open: (item: RepositoryItem) => void;
  readonly offersOf: (item: RepositoryItem) => ItemOffers;
  readonly previews: PreviewEntries;
  /** Missing where the virtual classroom cannot be started. */
  readonly enterRoom?: (refId: string, title: string) => void;
}

/**
 * Tests for rooms first, as open() does, so that the label names what a press will do. Where rooms
 * cannot be entered, a learn space gets the label of its plain type.
 */
function actionKey(item: RepositoryItem, entersRooms: boolean): TextKey {
  if (entersRooms && isLearnSpace(item)) return 'courses.openLearnSpace';
  return item.type === 'webr' ? 'courses.openLink' : 'common.openInEcampus';
}

/** What can be done with the items of a level, beside opening folders. */
export function useItemActions(path: Path, { contentsOf, launch, showFile, onDiscuss }: Ways): ItemActions {
  const t = useTexts();
  const toasts = useToast();
  const [opening, setOpening] = useState<string | null>(null);
  const [downloading, setDownloading] = useState<string | null>(null);
  const [opened, setOpened] = useState<readonly RecentlyOpenedFile[]>([]);
  // Worked out again when contentsOf changes, not just after another file was opened.
  const recent = useMemo(() => asListedNow(opened, contentsOf), [opened, contentsOf]);
  const previews = usePreviewEntries();
  const discussOf = useDiscuss(onDiscuss);

  // Holds off a second press on the marked item only; another item may start meanwhile and takes
  // over the mark.
  const whileOpening = async (refId: string, work: () => Promise<unknown>) => {
    // A second press would only save the file a second time.
    if (opening === refId) return;
    setOpening(refId);
    try {
      await work();
    } finally {
      // Needed when the work rejects too: with the mark left standing, further presses on this
      // item would be ignored.
      setOpening(null);
    }
  };
  const remember = (item: RepositoryItem) => setOpened((last) => withRecent(last, item, path));
  const openFile = async (item: RepositoryItem) => {
    // A file whose opening did not succeed stays out of the recent list.
    if (await openCourseFile(item, toasts, t)) remember(item);
  };
  const enterRoom = async (refId: string, title: string) => whileOpening(refId, async () => launch?.(refId, title));
  const open = (item: RepositoryItem) => {
    // Without launch, a learn space falls through to the branches below and is opened by its type.
    if (launch && isLearnSpace(item)) void enterRoom(item.id, item.title);
    else if (item.type === 'file') void whileOpening(item.id, () => openFile(item));
    else void whileOpening(item.id, () => openCourseLink(item, toasts, t));
  };
  const download = async (item: RepositoryItem) => {
    // One download at a time for the whole level: a press on another item is dropped, not queued.
    if (downloading !== null) return;
    setDownloading(item.id);
    await downloadCourseFile(item, toasts, t);
    setDownloading(null);
  };

  const offersOf = (item: RepositoryItem): ItemOffers => {
    const busy = opening === item.id;
    const opens = { busy, onClick: () => open(item) };
    if (item.type === 'file') {
      return {
        open: opens,
        download: { ...turnOf(item, downloading), onClick: () => void download(item) },
        ...discussOf(item),
        preview: {
          previewable: previewFormatOfItem(item) !== undefined,
          entry: previews.entryOf(item),
          onLoad: () => previews.load(item),
          // Kept as a successful answer of kind 'unsupported', so that the entry itself carries
          // the reason.
          onProblem: (reason) => previews.keep(item, { ok: true, data: { kind: 'unsupported', reason } }),
          onFullscreen: () => {
            // The page of its own counts as an opening, though it does not go through openFile.
            remember(item);
            showFile(item);
          },
        },
      };
    }
    // A 'webr' item reads 'courses.openLink', and 'courses.starting' while it is being opened.
    return { action: { ...opens, label: t(busy ? 'courses.starting' : actionKey(item, launch !== undefined)) } };
  };

  // Spreading an undefined launch adds no key, so enterRoom is then absent altogether.
  return {
    opening,
    recent,
    open,
    offersOf,
    previews,
    ...(launch && { enterRoom: (refId, title) => void enterRoom(refId, title) }),
  };
}
