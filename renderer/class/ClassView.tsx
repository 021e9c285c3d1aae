/*
 * Puts the class page together: heading, tabs, member search and the section of the chosen tab.
 * The data comes from the workspace hooks; the parent owns the tab, while the query and the chosen
 * member are kept here and so survive a change of tab. Each answer passes through three states,
 * loading, failed or read, which the member and notice tabs draw in their own ways. Effects report
 * the notices as seen and move the focus when someone is led here, and both wait until the page is
 * active.
 */
import { useEffect, useRef, useState } from 'react';
import type { TextKey } from '../../texts';
import { scrollAppTo } from '../kit/page/appScroller';
import { Badge } from '../kit/Badge';
import { FailedState } from '../kit/FailedState';
import type { IconName } from '../kit/icons';
import { ListRow } from '../kit/ListRow';
import { PageHeader } from '../kit/PageHeader';
import { RowAction } from '../kit/RowAction';
import { RowList } from '../kit/RowList';
import { Section } from '../kit/Section';
import { SkeletonRow } from '../kit/SkeletonRow';
import { StateMessage } from '../kit/StateMessage';
import { Tabs } from '../kit/Tabs';
import { useTexts } from '../kit/texts/texts';
import { useMinuteClock } from '../kit/page/useMinuteClock';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { MemberSearch } from '../members/MemberSearch';
import type { Person } from '../workspace/handovers';
import type { ClassSection } from '../workspace/openRequests';
import { useClassData } from '../workspace/useClassData';
import { useSnapshots } from '../workspace/useSnapshots';
import { ClassMembers } from './ClassMembers';
import { ClassNotices } from './ClassNotices';
import styles from './ClassView.module.css';
import { useLastingNotices } from './useLastingNotices';

/**
 * Gives the order of the tabs on screen, and the label that also serves as the panel's name and in
 * the window title.
 */
const tabs: readonly { readonly value: ClassSection; readonly icon: IconName; readonly label: TextKey }[] = [
  { value: 'members', icon: 'users', label: 'nav.classMembers' },
  { value: 'notices', icon: 'info', label: 'nav.classInfo' },
  { value: 'feedback', icon: 'star', label: 'nav.classFeedback' },
];

export interface ClassViewProps {
  /**
   * Governs the effects, the window title and the mark of changed notices; it does not hide
   * anything by itself.
   */
  readonly active: boolean;
  /**
   * Hides the element without unmounting it, so the query and the chosen member live on.
   */
  readonly hidden: boolean;
  readonly tab: ClassSection;
  /** Someone was led here: the page is read from its top. */
  readonly focusRequest: { readonly id: number } | null;
  readonly onTabChange: (tab: ClassSection) => void;
  /** Missing where nothing can be written. */
  readonly onWriteTo?: ((recipient: Person) => void) | undefined;
  readonly onOpenMaterials: (refId: string, title: string) => void;
}

/** Whether the notices changed since they were last read; it holds for as long as the page is open. */
function useChangedNotices(active: boolean, classRefId: string | null): boolean {
  const attention = useSnapshots()?.account?.attention ?? [];
  // Reading the notices removes their attention entry, which alone would take the mark away while
  // one is still looking at it. The latch keeps it.
  const [latched, setLatched] = useState(false);
  const isNew = attention.some(({ kind, target }) => kind === 'notices' && target === `class:${classRefId}`);
  // An entry arrives: true, and latched. The entry goes: still true through the latch. The page is
  // left: false, and the latch falls too, so the next visit begins plain.
  const changed = active && (latched || isNew);
  // Sets state while drawing, which React answers by drawing again at once. The comparison is
  // needed, as without it this would repeat without end.
  if (changed !== latched) setLatched(changed);
  return changed;
}

/** The class's own page: who is in it, and what it has to know. */
export function ClassView({
  active,
  hidden,
  tab,
  focusRequest,
  onTabChange,
  onWriteTo,
  onOpenMaterials,
}: ClassViewProps) {
  const t = useTexts();
  const { notices: answer, classRefId: lastRefId, reload } = useClassData();
  const shown = useLastingNotices();
  // A null `shown` means loading: `notices` and `failure` are then both null. Otherwise exactly
  // one of them is set.
  const notices = shown?.ok ? shown.data : null;
  const failure = shown?.ok === false ? shown : null;
  const stored = useSnapshots()?.account?.classPage;
  // The page on screen comes first, then the hook's refId, then the stored one. So the documents
  // can be opened, and a change recognised, even when the notices could not be read.
  const refId = notices?.group.refId ?? lastRefId ?? stored?.refId ?? null;
  const title = notices?.group.title ?? null;
  // Until the title is known a general word takes its place, also when the documents are opened.
  const className = title ?? t('today.class');
  // Nobody is in no class: where none are known, they could not be read.
  const count = notices?.members.length ? ` · ${t('klasse.members', { count: notices.members.length })}` : '';
  const changed = useChangedNotices(active, refId);
  const now = useMinuteClock();
  const heading = useRef<HTMLHeadingElement>(null);
  const [query, setQuery] = useState('');
  const [chosen, setChosen] = useState<string | null>(null);

  // Taken from the answer and not from `shown`, so that only a successful answer of the data hook
  // is reported as read.
  const readRefId = answer?.ok ? answer.data.group.refId : null;
  useEffect(() => {
    // Only the notices tab counts as reading. `answer` is among the dependencies so that a reload
    // which brings the same class is reported again.
    if (active && tab === 'notices' && readRefId !== null) void window.api.markTargetSeen(`class:${readRefId}`);
  }, [active, tab, readRefId, answer]);

  const led = focusRequest?.id;
  // Starts as undefined, the same as `led` without a request, so an ordinary first draw leaves the
  // focus alone.
  const ledBefore = useRef<number>(undefined);
  useEffect(() => {
    // A request that comes while the page is inactive is not recorded, and is therefore carried
    // out once the page becomes active. Recording it afterwards keeps a mere return to the page
    // from moving the focus again.
    if (!active || led === ledBefore.current) return;
    ledBefore.current = led;
    // The browser would scroll to the heading in its own way; the next line sets the position
    // instead.
    heading.current?.focus({ preventScroll: true });
    scrollAppTo({ top: 0, behavior: 'instant' });
  }, [active, led]);

  const current = tabs.find(({ value }) => value === tab);
  useWindowTitle(active, [current ? t(current.label) : '', className, t('nav.today')]);

  // Built once for both tabs that need the class page. It is null without a failure, so the tabs
  // go on to their content or their loading state.
  const failed = failure && <FailedState failure={failure} what={t('notices.unavailable')} onRetry={reload} />;
  return (
    <main className={styles.page} hidden={hidden}>
      <div className={styles.head}>
        <PageHeader
          headingRef={heading}
          title={t('klasse.ourClass')}
          // Its line is kept free while it is not known.
          summary={notices ? className + count : '\u00a0'}
        />
        <div className={styles.bar}>
          <Tabs
            className="class-tabs"
            label={t('klasse.tabsLabel')}
            value={tab}
            tabs={tabs.map(({ value, icon, label }) => ({ value, icon, label: t(label) }))}
            onChange={onTabChange}
          />
          {tab === 'members' && <MemberSearch value={query} onChange={setQuery} />}
        </div>
      </div>
      <div className="class-sections" role="tabpanel" aria-label={current && t(current.label)}>
        {tab === 'members' &&
          (failed ||
            (notices ? (
              <ClassMembers
                members={notices.members}
                className={className}
                query={query}
                chosen={chosen}
                onChoose={setChosen}
                onWriteTo={onWriteTo}
              />
            ) : (
              <div className={styles.loading} role="status" aria-label={t('klasse.membersLoading')}>
                {Array.from({ length: 8 }, (_, at) => (
                  <SkeletonRow key={at} hidden />
                ))}
              </div>
            )))}
        {tab === 'notices' && (
          <div className={styles.notices}>
            {failed ? (
              <div className={styles.failed}>
                <Section title={t('notices.title')}>{failed}</Section>
              </div>
            ) : (
              <ClassNotices
                notices={notices}
                changed={changed}
                changedAt={stored?.noticesChangedAt ?? null}
                changedParts={stored?.noticesChangedParts ?? []}
                now={now}
                onWriteTo={onWriteTo}
              />
            )}
            {refId !== null && (
              <div className={styles.materials}>
                <Section title={t('klasse.materialsSection')}>
                  <RowList>
                    <ListRow
                      leading={<Badge tint="orange" icon="folder" />}
                      title={t('klasse.materialsOpen')}
                      description={t('klasse.materialsOpenDetail')}
                      onClick={() => onOpenMaterials(refId, className)}
                    >
                      <RowAction label={t('common.open')} />
                    </ListRow>
                  </RowList>
                </Section>
              </div>
            )}
          </div>
        )}
        {tab === 'feedback' && <StateMessage icon="star" text={t('klasse.feedbackDisabled')} />}
      </div>
    </main>
  );
}
