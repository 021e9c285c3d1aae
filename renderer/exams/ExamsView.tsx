/*
 * Shows one of five screens: the player, a practice, the review of a result, the details of an
 * exam, or the list. A selected exam is kept by its id and looked up in the current listing, while
 * a taken or practised one is kept as a record, so that a refresh cannot pull it away. The player
 * and the practice are asked before they are left; what should follow, such as going to the list,
 * runs only after they agree. Wishes from elsewhere, the path, the window title and the focus all
 * follow from the same few states.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { ExamRecord } from '../../bridge/exams';
import { targetText } from '../../bridge/navigation';
import { scrollAppTo } from '../kit/page/appScroller';
import { errorText } from '../kit/texts/errorText';
import type { PathEntry } from '../kit/path';
import { pendingOpen } from '../kit/page/pendingOpen';
import { RefreshButton } from '../kit/RefreshButton';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useBackNavigation } from '../kit/page/useBackNavigation';
import { useToast } from '../kit/useToast';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { liveStatus } from '../workspace/examTimes';
import type { OpenRequests } from '../workspace/openRequests';
import { useLearningContext } from '../workspace/learningTime';
import { useSnapshots } from '../workspace/useSnapshots';
import { ExamDetail, type ExamPage } from './detail/ExamDetail';
import styles from './ExamsView.module.css';
import { ExamsPage, type ExamsTab } from './list/ExamsPage';
import { practicable } from './model/examGroups';
import { ExamPlayer2, type ExamPlayerHandle } from './player/ExamPlayer2';
import { PracticeCard } from './practice/PracticeCard';
import { PracticeExam2, type PracticeHandle } from './practice/PracticeExam2';
import { EvaluationOverview } from './review/EvaluationOverview';
import { ExamReview } from './review/ExamReview';
import { useReview } from './review/useReview';
import { useExamListing } from './useExamListing';
import { useNow } from './useNow';

interface ExamsViewProps {
  readonly active: boolean;
  readonly openRequest: OpenRequests['exams'];
}

/** The trainee's exams: what is coming, what came out, and one of them at a time. */
export function ExamsView({ active, openRequest }: ExamsViewProps) {
  const t = useTexts();
  const toast = useToast();
  const now = useNow(active);
  const listing = useExamListing(now);
  const { exams, reading, loads, reload } = listing;
  const [tab, setTab] = useState<ExamsTab>('anstehend');
  const [selected, setSelected] = useState<string | null>(null);
  const [opening, setOpening] = useState<ExamPage | null>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  // Looked up on each drawing, so the details follow a refreshed list. If the exam is no longer in
  // it, the list is shown instead.
  const exam = exams?.find(({ refId }) => refId === selected);
  /** The exam that is taken, as it was when that began. */
  const [taken, setTaken] = useState<ExamRecord | null>(null);
  const player = useRef<ExamPlayerHandle>(null);
  /** The exam that is practised, likewise. */
  const [practised, setPractised] = useState<ExamRecord | null>(null);
  const practice = useRef<PracticeHandle>(null);
  /** What the last practice of each exam left wrong or open. */
  const [mistakes, setMistakes] = useState<Readonly<Record<string, readonly string[]>>>({});
  const hosted = taken ?? practised;
  // While an exam is taken the review is given none.
  const review = useReview(active, taken ? undefined : exam, listing.checkedAt);
  const { screen, details } = review;
  const { evaluation } = details;
  const reviewed = screen?.exam;

  const attention = useSnapshots()?.account?.attention;
  // Targets as text, such as 'exam:13', to be compared with what targetText makes of an exam.
  const newTargets = useMemo(
    () => new Set(attention?.filter(({ kind }) => kind === 'exams').map(({ target }) => target)),
    [attention],
  );

  // Selecting an exam also marks it as seen, whether it comes from the list, a start or a wish.
  const show = ({ refId }: ExamRecord) => {
    // Nobody is led away from a running exam or practice.
    if (hosted) return;
    review.leave();
    setSelected(refId);
    scrollAppTo({ top: 0 });
    void window.api.markTargetSeen(targetText({ kind: 'exam', id: refId }));
  };
  const close = () => {
    review.leave();
    setSelected(null);
    scrollAppTo({ top: 0 });
  };

  const take = (wanted: ExamRecord) => {
    // Selects the exam as well, so that its details appear once the player closes.
    show(wanted);
    setTaken(wanted);
  };
  const closePlayer = (changed: boolean) => {
    setTaken(null);
    scrollAppTo({ top: 0 });
    // The list is read again only if the player says that something changed; false, as nobody
    // asked for it by hand.
    if (changed) reload(false);
  };
  const openPractice = (wanted: ExamRecord) => {
    // The selection stays, and closing the practice uncovers the details again.
    review.leave();
    setPractised(wanted);
    scrollAppTo({ top: 0 });
  };
  const closePractice = () => {
    setPractised(null);
    scrollAppTo({ top: 0 });
  };
  /** Goes on from whatever has taken the place of the exam's details. */
  const leaveScreen = (then?: () => void) => {
    if (taken) {
      // The callback runs when the player lets go. If the trainee decides to stay, neither the
      // closing nor the next step happens.
      player.current?.requestLeave((changed) => {
        closePlayer(changed);
        then?.();
      });
    } else if (practised) {
      practice.current?.requestLeave(() => {
        closePractice();
        then?.();
      });
    } else {
      // Nothing to ask here, so the next step follows at once.
      review.close();
      then?.();
    }
  };

  const openPage = async (refId: string, page: ExamPage) => {
    setOpening(page);
    const answer = await window.api.openExam(refId, page);
    // Cleared before the answer is looked at, so that a failure does not leave the page marked as
    // opening.
    setOpening(null);
    if (!answer.ok) toast.error(t('exams.pageFailed'), { detail: errorText(answer) });
  };

  // A wish to open an exam waits for the list that may hold it.
  const wish = useRef({ id: 0, loads: 0, waits: false });
  // Reads the latest exams and show() without making them reasons for the effect to run; show() is
  // a new function on each drawing.
  const follow = useEffectEvent((refId: string) => {
    const wanted = exams?.find((each) => each.refId === refId);
    const isSettled = exams !== null && !reading;
    // A settled list counts as one load, enough to decide. Otherwise the loads since the wish came
    // are counted: 3 then and 4 now give 1.
    const decision = pendingOpen(wanted !== undefined, isSettled ? 1 : loads - wish.current.loads);
    // Once this is false, later lists no longer bring the same wish back.
    wish.current.waits = decision === 'wait';
    if (wanted) show(wanted);
  });
  useEffect(() => {
    if (!openRequest) return;
    // Only a new id starts a new wait. The effect also runs when the list changes, and must then
    // keep what was decided for this wish.
    if (wish.current.id !== openRequest.id) wish.current = { id: openRequest.id, loads, waits: true };
    if (wish.current.waits) follow(openRequest.refId);
  }, [openRequest, exams, reading, loads]);

  // Whoever comes to an exam, or back from it, goes on reading at the top.
  const shown = taken ? 'player' : practised ? 'practice' : reviewed ? 'review' : exam?.refId;
  // Starts with the current screen, so that the first drawing leaves the focus where it is.
  const last = useRef(shown);
  useEffect(() => {
    if (last.current === shown) return;
    last.current = shown;
    heading.current?.focus({ preventScroll: true });
  }, [shown]);

  // The exam that the title and the path speak of; a taken or practised one comes before whatever
  // is selected beneath it.
  const place = hosted ?? reviewed ?? exam;
  useLearningContext(practised ? 'practice' : null, active);
  useWindowTitle(active, [
    ...(practised ? [t('practice.level')] : []),
    ...(reviewed ? [t('review.title')] : []),
    ...(place ? [place.moduleCode ?? t('exams.exam')] : []),
    t('nav.exams'),
  ]);
  // One level at a time: from the player, practice or review to the details, from there to the
  // list. On the list it returns false, as there is nothing left to leave.
  useBackNavigation(active, () => {
    if (!place) return false;
    if (hosted ?? reviewed) leaveScreen();
    else close();
    return true;
  });
  const path: readonly PathEntry[] = [
    { key: 'exams', label: t('nav.exams'), icon: 'exam', onSelect: () => leaveScreen(close) },
    ...(place
      ? [
          {
            key: place.refId,
            label: place.moduleCode ?? place.title,
            icon: 'exam',
            // Without a next step, this ends at the exam's details.
            onSelect: () => leaveScreen(),
          } as const,
        ]
      : []),
    ...(taken ? [{ key: 'player', label: t('examPlayer.level'), icon: 'flag' } as const] : []),
    ...(practised ? [{ key: 'practice', label: t('practice.level'), icon: 'practice' } as const] : []),
    ...(reviewed ? [{ key: 'review', label: t('review.title'), icon: 'barChart' } as const] : []),
  ];

  // The branches stand in the same order of precedence as the key for the focus above; keep the
  // two in step.
  return (
    <main className={hosted ? styles.player : screen ? styles.review : styles.page}>
      <TopBarContent
        path={path}
        actions={<RefreshButton busy={reading} disabled={reading || hosted !== null} onClick={() => reload(true)} />}
      />
      {taken ? (
        <ExamPlayer2
          ref={player}
          exam={taken}
          active={active}
          titleRef={heading}
          onClose={closePlayer}
          onLateChange={() => reload(false)}
        />
      ) : practised ? (
        <PracticeExam2
          ref={practice}
          exam={practised}
          active={active}
          titleRef={heading}
          evaluation={evaluation}
          lastMistakes={mistakes[practised.refId] ?? []}
          onFinished={(found) => setMistakes((all) => ({ ...all, [practised.refId]: found }))}
          onClose={closePractice}
        />
      ) : screen ? (
        <ExamReview {...screen} onOpenInEcampus={() => void openPage(screen.exam.refId, 'results')} />
      ) : exam ? (
        <ExamDetail
          key={exam.refId}
          exam={exam}
          live={liveStatus(exam, now)}
          now={now}
          headingRef={heading}
          opening={opening}
          onOpenPage={(page) => void openPage(exam.refId, page)}
          onOpenPlayer={() => take(exam)}
          evaluation={
            review.available && <EvaluationOverview details={details} onOpen={review.open} onRetry={review.retry} />
          }
          practice={
            practicable(exam, liveStatus(exam, now)) && (
              <PracticeCard exam={exam} evaluation={evaluation} onOpen={() => openPractice(exam)} />
            )
          }
        />
      ) : (
        <ExamsPage
          listing={listing}
          now={now}
          tab={tab}
          onTab={setTab}
          headingRef={heading}
          isNew={({ refId }) => newTargets.has(targetText({ kind: 'exam', id: refId }))}
          onShow={show}
          onStart={take}
        />
      )}
    </main>
  );
}
