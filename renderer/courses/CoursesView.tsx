import { useDeferredValue, useEffect, useEffectEvent, useId, useMemo, useRef, useState } from 'react';
import type { ZuzChatFile } from '../../bridge/chat';
import type { RepositoryItem } from '../../bridge/courses';
import type { Person, RoleRecipient } from '../workspace/handovers';
import type { OpenRequests } from '../workspace/openRequests';
import { useSnapshots } from '../workspace/useSnapshots';
import { useTexts } from '../kit/texts/texts';
import { useBackNavigation } from '../kit/page/useBackNavigation';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { CourseMembersPanel } from '../members/CourseMembersPanel';
import { CourseTabs } from '../members/CourseTabs';
import { useClassData } from '../workspace/useClassData';
import styles from './CoursesView.module.css';
import { useFolderDownload } from './actions/useFolderDownload';
import { CourseDetails } from './details/CourseDetails';
import { useDetails } from './details/useDetails';
import { BuildingButtons } from './head/BuildingButtons';
import { FilePage } from './file/FilePage';
import { useFilePage } from './file/useFilePage';
import { CourseHead } from './head/CourseHead';
import { CoursesBar } from './head/CoursesBar';
import { CoursesCommandBar } from './head/CoursesCommandBar';
import { DownloadAllButton } from './head/DownloadAllButton';
import { LevelCommandBar } from './head/LevelCommandBar';
import { CourseListing } from './listing/CourseListing';
import { LevelListing } from './listing/LevelListing';
import { ReadingState } from './listing/ReadingState';
import { marksDuringVisit, newFilesOf, newTotalOf, noMarks } from './model/newFiles';
import { isClosed, isContainer, stepOf } from './model/objects';
import { atStart, levelToggled, navigated, openLevel, searchReset, selected, type Path } from './model/screenState';
import { MaterialsNewsStatus } from './news/MaterialsNewsStatus';
import { useMaterialsRetry } from './news/useMaterialsRetry';
import { storedTree, storeTree } from './tree/treeChoice';
import { TreeColumn } from './tree/TreeColumn';
import { useCourseKeys } from './useCourseKeys';
import { useCourseMembers } from './useCourseMembers';
import { useCourseReadings } from './useCourseReadings';
import { useItemActions } from './useItemActions';
import type { LaunchLearnSpace } from '../learnSpace/useLearnSpaceLaunch';
import { useKeptPlace } from './useKeptPlace';
import { useRowFocus } from './useRowFocus';

export interface CoursesViewProps {
  readonly active: boolean;
  readonly openRequest: OpenRequests['courses'];
  /** Takes a file that is still being fetched; null when it cannot be had. */
  readonly onDiscuss: (fetching: Promise<ZuzChatFile | null>) => void;
  /** Both are missing where no mail can be written. */
  readonly onWriteTo?: (recipient: Person) => void;
  readonly onWriteToRoles?: (roles: readonly RoleRecipient[]) => void;
  readonly onLaunchLearnSpace?: LaunchLearnSpace;
}

const noItems: readonly RepositoryItem[] = [];

/** The trainee's courses and groups, and everything in them. */
export function CoursesView({
  active,
  openRequest,
  onDiscuss,
  onWriteTo,
  onWriteToRoles,
  onLaunchLearnSpace,
}: CoursesViewProps) {
  const t = useTexts();
  const [state, setState] = useState(atStart);
  const [treeShown, setTreeShown] = useState(storedTree);
  const { path, file } = state;
  const refId = openLevel(state);
  const title = path.at(-1)?.title ?? t('nav.myCourses');

  const { classRefId, reload: reloadClass } = useClassData();
  const snapshots = useSnapshots();
  const attention = snapshots?.account?.attention;
  const materialsRetry = useMaterialsRetry(snapshots?.materials);
  const newFiles = useMemo(() => newFilesOf(attention ?? []), [attention]);
  const [lastMarks, setMarks] = useState(noMarks);
  const marks = marksDuringVisit(lastMarks, refId, newFiles);
  if (marks !== lastMarks) setMarks(marks);

  // Who is being led to another level does not look at this one.
  const isLed = useDeferredValue(openRequest) !== openRequest;
  const readings = useCourseReadings({ active: active && !isLed, refId, newFiles, newHere: marks.files });
  const { courses, level, contentsOf } = readings;
  const open = refId === undefined ? courses : level;
  const isComing = !open?.data && !open?.failure;
  const items = level?.data?.items ?? noItems;

  const searchRef = useRef<HTMLInputElement>(null);
  const { listing, heading, scrolledTo, leave } = useKeptPlace(path, Boolean(open?.data));
  const { onFocus, toRow } = useRowFocus(listing);
  const filePage = useFilePage({ change: setState, toRow });
  const actions = useItemActions(path, { contentsOf, launch: onLaunchLearnSpace, showFile: filePage.show, onDiscuss });
  const folderDownload = useFolderDownload();
  const members = useCourseMembers(level?.data?.capabilities.members ? refId : undefined);
  const showsMembers = members.tab === 'members';
  const ids = { contents: useId(), members: useId(), panel: useId() };
  const details = useDetails({ state, change: setState, items, treeShown, recent: actions.recent, toRow });

  const navigate = (next: Path) => {
    leave(next);
    readings.forgetFailures();
    members.choose('contents');
    setState((last) => navigated(last, next));
  };
  const activate = (item: RepositoryItem) => {
    if (isClosed(item)) return;
    if (isContainer(item)) navigate([...path, stepOf(item)]);
    else actions.open(item);
  };
  const resetSearch = () => {
    setState(searchReset);
    searchRef.current?.focus();
  };
  const refresh = () => {
    if (showsMembers) members.refresh();
    else readings.refresh();
    if (refId === undefined && classRefId === null) reloadClass();
  };

  const follow = useEffectEvent((request: NonNullable<OpenRequests['courses']>) => navigate(request.path));
  const followed = useRef<number>(undefined);
  useEffect(() => {
    if (!openRequest || openRequest.id === followed.current) return;
    followed.current = openRequest.id;
    follow(openRequest);
  }, [openRequest]);

  const shown = file?.title ?? (showsMembers && t('members.title'));
  useWindowTitle(active, path.length > 0 ? [...(shown ? [shown] : []), title] : []);
  useBackNavigation(active && !file, () => {
    if (path.length === 0) return false;
    navigate(path.slice(0, -1));
    return true;
  });
  useCourseKeys({ enabled: active && !file && !showsMembers, searchRef, onEscape: details.leave });

  const folders = refId === undefined ? (courses?.data ?? []) : items.filter(isContainer);
  const newTotal = newTotalOf(
    marks,
    folders.map(({ id }) => id),
    newFiles,
  );
  const shared = { contentsOf, newFilesBelow: newFiles.below };
  const bar = { state, newTotal, searchRef, onChange: (next: object) => setState((last) => ({ ...last, ...next })) };

  return (
    <main className={styles.page} data-covered={file ? '' : undefined}>
      <CoursesBar
        path={path}
        courses={courses?.data?.length}
        treeShown={treeShown}
        onTree={() => {
          setTreeShown(!treeShown);
          storeTree(!treeShown);
        }}
        asking={(showsMembers ? members.reading : open)?.asking ?? true}
        onRefresh={refresh}
        onOpen={navigate}
        file={file}
        onLeaveFile={filePage.leave}
      />
      <CourseHead
        path={path}
        headingRef={heading}
        courses={courses?.data ?? []}
        contentsOf={contentsOf}
        actions={
          <>
            {level?.data?.capabilities.members && <CourseTabs tab={members.tab} ids={ids} onChange={members.choose} />}
            {refId !== undefined && (level?.data ?? isComing) && (
              <DownloadAllButton refId={refId} title={title} items={items} download={folderDownload} />
            )}
            <BuildingButtons items={items} {...actions} />
          </>
        }
        inert={details.drawerOpen}
        onOpen={navigate}
      >
        {(isComing || folders.length + items.length > 0) && !showsMembers && (
          <div className={isComing ? styles.coming : undefined}>
            {refId === undefined ? (
              <CoursesCommandBar {...bar} count={folders.length} />
            ) : (
              <LevelCommandBar {...bar} title={title} items={items} />
            )}
          </div>
        )}
      </CourseHead>
      <div className={styles.body}>
        {treeShown && (
          <TreeColumn
            {...shared}
            {...actions}
            courses={courses}
            classRefId={classRefId}
            items={items}
            current={refId}
            expanded={state.expanded}
            onToggle={(level) => setState((last) => levelToggled(last, level))}
            onOpen={navigate}
          />
        )}
        <div
          ref={listing}
          id={ids.panel}
          {...(level?.data?.capabilities.members && { role: 'tabpanel', 'aria-labelledby': ids[members.tab] })}
          className={`km-listing ${styles.listing ?? ''}`}
          data-scrolls-area
          inert={details.drawerOpen}
          onFocus={onFocus}
        >
          {refId === undefined && (
            <MaterialsNewsStatus
              materials={snapshots?.materials}
              retrying={materialsRetry.retrying}
              onRetry={materialsRetry.retry}
            />
          )}
          {refId !== undefined && showsMembers ? (
            <CourseMembersPanel
              key={refId}
              roster={members.reading?.data ?? null}
              failure={members.reading?.failure ?? null}
              onRetry={members.refresh}
              onWriteTo={onWriteTo}
              mailRoles={onWriteToRoles && { refId, course: title, onCompose: onWriteToRoles }}
            />
          ) : refId === undefined ? (
            <ReadingState
              reading={courses}
              entries={courses?.data}
              failed={t('courses.loadFailed')}
              empty={{ icon: 'book', text: t('courses.empty') }}
              onRetry={refresh}
            >
              {(found) => (
                <CourseListing
                  {...shared}
                  courses={found}
                  query={state.rootQuery}
                  classRefId={classRefId}
                  onOpen={navigate}
                  onResetSearch={resetSearch}
                  searchRef={searchRef}
                />
              )}
            </ReadingState>
          ) : (
            <ReadingState
              reading={level}
              entries={level?.data?.items}
              failed={t('courses.folderFailed')}
              empty={{ icon: 'folder', text: t('courses.folderEmpty') }}
              onRetry={refresh}
            >
              {(found) => (
                <LevelListing
                  key={refId}
                  {...shared}
                  {...actions}
                  refId={refId}
                  title={title}
                  items={found}
                  state={state}
                  newHere={marks.files}
                  scrolledTo={scrolledTo}
                  onSelect={(item, byPointer) => setState((last) => selected(last, item.id, byPointer))}
                  onActivate={activate}
                  onResetSearch={resetSearch}
                  searchRef={searchRef}
                />
              )}
            </ReadingState>
          )}
        </div>
        {details.drawerOpen && (
          <button
            type="button"
            className={styles.scrim}
            tabIndex={-1}
            aria-label={t('courses.closeDetails')}
            onClick={details.close}
          />
        )}
        {refId !== undefined && !showsMembers && (level?.data ?? !level?.failure) && (
          <CourseDetails
            details={details}
            level={{ name: title, objects: level?.data?.items.length ?? null, newTotal }}
            newHere={marks.files}
            actions={actions}
          />
        )}
      </div>
      {file && <FilePage item={file} active={active} previews={actions.previews} onLeave={filePage.leave} />}
    </main>
  );
}
