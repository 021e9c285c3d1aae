/*
 * Draws a module as one segment per class day, filled up to the present moment, or as a single bar
 * when there are too many days. Pointing at a segment or reaching it by keyboard opens a tip with
 * what was done that day: lines already read come first, and a preview is asked for only where
 * those are missing. Pressing a segment doesn't lead away at once; it sets `asked`, which opens a
 * dialog, and confirming that calls `onOpenReportDay`. Hover, focus and the open question are
 * separate states, and the one tip shown follows from all three.
 */
import { Tooltip } from '@fluentui/react-components';
import { memo, useId, useState, type CSSProperties } from 'react';
import type { Translate } from '../../../texts';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { fullPlanDayLabel } from '../../kit/texts/formats';
import { Said } from '../../kit/Said';
import { useTexts } from '../../kit/texts/texts';
import type { ScheduleModule } from '../../workspace/plan/modules';
import styles from './ModuleTimeline.module.css';
import { useDayPreviews, type KeptPreview } from './useDayPreviews';

export interface ModuleTimelineProps {
  readonly active: boolean;
  /** Today in Berlin, "YYYY-MM-DD". */
  readonly today: string;
  readonly module: ScheduleModule;
  /** The class day of today or the next one, from 1. */
  readonly marked: number;
  /** How much of that day is over, from 0 to 1. */
  readonly fill: number;
  readonly markedTitle: string;
  /** The progress in words. */
  readonly valueText: string;
  /** The first lines of the days that the Berichtsheft has read. */
  readonly reportDayLines: ReadonlyMap<string, readonly string[]>;
  readonly onOpenReportDay: (day: string) => void;
}

/** More days than these would be too thin to point at. */
const mostSegments = 60;
/**
 * From 25 days on the segments are marked as dense for the styles; above 60 they give way to the
 * single bar.
 */
const denseFrom = 25;

/**
 * The element is kept along with the day because the single tooltip is positioned against it.
 */
interface Pointed {
  readonly day: string;
  readonly element: HTMLElement;
}

/** The module's class days, filled up to today; each shows what was done on it and leads there. */
export const ModuleTimeline = memo(function ModuleTimeline(props: ModuleTimelineProps) {
  const { active, today, module, marked, fill, markedTitle, valueText, reportDayLines, onOpenReportDay } = props;
  const t = useTexts();
  const tipId = useId();
  const [hovered, setHovered] = useState<Pointed | null>(null);
  const [focused, setFocused] = useState<Pointed | null>(null);
  const [asked, setAsked] = useState<string | null>(null);
  // The pointer wins over the keyboard focus, and when it leaves, the tip goes back to the focused
  // day. An open question or an inactive page hides the tip without clearing either state.
  const pointed = active && asked === null ? (hovered ?? focused) : null;
  const lines = pointed && reportDayLines.get(pointed.day);
  // Null asks for nothing. Days with lines and days to come are left out; comparing the strings
  // works because "YYYY-MM-DD" sorts by date.
  const previews = useDayPreviews(pointed && !lines && pointed.day <= today ? pointed.day : null);

  const { days, title, totalDays } = module;
  // Days that are over, as a fraction: the third day with a quarter behind it gives 2.25.
  const done = marked - 1 + fill;
  // The bar also steps in when the module names no days, since there would be nothing to press.
  const interactive = totalDays <= mostSegments && days.length > 0;
  // Limits the share to 0 to 1, so a segment can simply be given `done - at`. With `done` at 2.25,
  // four segments get 2.25, 1.25, 0.25 and -0.75, which become 100, 100, 25 and 0 percent.
  const filled = (share: number): CSSProperties =>
    ({ '--fill': `${Math.min(1, Math.max(0, share)) * 100}%` }) as CSSProperties;
  // Both have to go: if just the hover were cleared, a focused day would open the tip again right
  // away.
  const forget = () => {
    setHovered(null);
    setFocused(null);
  };
  return (
    <div
      className={styles.timeline}
      role="group"
      aria-label={t('today.moduleDays', { module: title })}
      data-dense={totalDays >= denseFrom || undefined}
    >
      <Said
        role="progressbar"
        aria-label={t('today.moduleProgress', { module: title })}
        aria-valuemin={0}
        aria-valuemax={totalDays}
        aria-valuenow={Math.round(done * 100) / 100}
        aria-valuetext={valueText}
      />
      {interactive ? (
        days.map((day, at) => (
          <button
            key={day}
            type="button"
            style={filled(done - at)}
            aria-label={t('today.moduleDayOpen', { day: at + 1, date: fullPlanDayLabel(day) })}
            aria-current={at + 1 === marked ? 'date' : undefined}
            aria-describedby={pointed?.day === day ? tipId : undefined}
            onPointerEnter={({ currentTarget: element, pointerType }) => {
              // A touch has no real hovering; the tip would flash up just before the press opens
              // the question.
              if (pointerType !== 'touch') setHovered({ day, element });
            }}
            onPointerLeave={() => setHovered(null)}
            onFocus={({ currentTarget: element }) => {
              // A mouse press focuses the button too. `:focus-visible` keeps to the focus that the
              // browser would mark, such as one from the keyboard.
              if (element.matches(':focus-visible')) setFocused({ day, element });
            }}
            onBlur={() => setFocused(null)}
            onClick={() => setAsked(day)}
          />
        ))
      ) : (
        <span className={styles.bar} style={filled(done / totalDays)} />
      )}
      {pointed && (
        <Tooltip
          visible
          relationship="inaccessible"
          positioning={{ target: pointed.element, position: 'below' }}
          onVisibleChange={(_event, { visible }) => {
            // `visible` is set by this component, so when the tooltip wants to close, the states
            // behind it have to be cleared or it would stay.
            if (!visible) forget();
          }}
          content={{
            id: tipId,
            children: (
              <DayTip
                number={days.indexOf(pointed.day) + 1}
                day={pointed.day}
                planned={pointed.day > today}
                module={title}
                markedTitle={days.indexOf(pointed.day) + 1 === marked ? markedTitle : undefined}
                lines={lines}
                preview={previews.get(pointed.day)}
              />
            ),
          }}
        />
      )}
      <ConfirmDialog
        open={asked !== null}
        icon="notebook"
        title={t('today.moduleDayConfirmTitle')}
        confirmLabel={t('today.moduleDayContinue')}
        onCancel={() => setAsked(null)}
        onConfirm={() => {
          // Closes the dialog first. The next line still sees the day, because `asked` keeps the
          // value of this render. A page that has become inactive meanwhile opens nothing.
          setAsked(null);
          if (active && asked !== null) onOpenReportDay(asked);
        }}
      >
        {asked !== null && (
          <p>
            <strong>
              {fullPlanDayLabel(asked)} · {title}
            </strong>
          </p>
        )}
        <p>{t('today.moduleDayConfirmText')}</p>
      </ConfirmDialog>
    </div>
  );
});

interface DayTipProps {
  readonly number: number;
  readonly day: string;
  /** The day is still to come. */
  readonly planned: boolean;
  readonly module: string;
  readonly markedTitle: string | undefined;
  /** What the Berichtsheft read last; it wins over the preview. */
  readonly lines: readonly string[] | null | undefined;
  readonly preview: KeptPreview | undefined;
}

/**
 * Picks the sentence for a tip without lines. A list that is present but empty means that the day
 * was read and holds nothing, which differs from a day with no preview yet.
 */
function withoutLines({ planned, lines, preview }: DayTipProps, t: Translate): string {
  if (planned) return t('today.moduleDayPlanned');
  if (lines || (preview && 'lines' in preview)) return t('today.moduleDayEmpty');
  return preview ? t(`today.moduleDayPreview.${preview.kind}`) : t('today.moduleDayUnknown');
}

function DayTip(props: DayTipProps) {
  const { number, day, module, markedTitle, lines, preview } = props;
  const t = useTexts();
  // `??` lets an empty list from the Berichtsheft win over the preview; only missing lines fall
  // back to it.
  const shown = lines ?? (preview && 'lines' in preview ? preview.lines : []);
  // Lines from the Berichtsheft are not labelled as a suggestion, even if a kept preview of that
  // kind exists for the day.
  const suggested = !lines && preview?.kind === 'suggestion';
  return (
    <div className={styles.tip}>
      <time dateTime={day}>{t('today.moduleDayTitle', { day: number, date: fullPlanDayLabel(day) })}</time>
      <span>{module}</span>
      {markedTitle && <span>{markedTitle}</span>}
      {shown.length > 0 ? (
        <>
          <small>{t(suggested ? 'today.moduleDaySuggestion' : 'today.moduleDayReportSource')}</small>
          <ul>
            {shown.map((line, at) => (
              <li key={at}>{line}</li>
            ))}
          </ul>
        </>
      ) : (
        <small>{withoutLines(props, t)}</small>
      )}
    </div>
  );
}
