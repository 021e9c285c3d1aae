/*
 * Shows a tour one step at a time: a backdrop, a spotlight over the step's element and a card with
 * text and buttons. The outer component holds the index; the inner one draws that step and reports
 * moves through onGo and the end through onEnd. Keys and the Back and Next buttons pass through
 * go, which keeps the index in range. Positions come from useTourLayout, and a wheel turn is
 * handed to the page underneath.
 */
import { useLayoutEffect, useRef, useState, type KeyboardEvent, type WheelEvent } from 'react';
import type { Text } from '../../texts/form';
import { ActionButton } from '../kit/ActionButton';
import { classWords } from '../kit/classWords';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { Notice } from '../kit/Notice';
import { wrapTab } from '../kit/page/wrapTab';
import { Said } from '../kit/Said';
import { useTexts } from '../kit/texts/texts';
import type { TourResult } from './firstUse';
import styles from './GuidedTour.module.css';
import { findTarget, scrollerOf } from './onScreen';
import type { TourStep } from './tours';
import { useSay } from './useSay';
import { useTourLayout } from './useTourLayout';

export const tourTitleId = 'tour-title';
export const tourTextId = 'tour-text';

/**
 * 1 goes a step on, -1 a step back. Keys missing here read as undefined, which typed takes as not
 * its own.
 */
const ways: Partial<Readonly<Record<string, 1 | -1>>> = { ArrowRight: 1, PageDown: 1, ArrowLeft: -1, PageUp: -1 };

/**
 * Searches the page anew on each call; null stands for a step without selectors as well as for one
 * that finds nothing.
 */
const targetOf = ({ target }: TourStep): Element | null => (target ? findTarget(target) : null);

interface TourStepsProps {
  readonly name: Text;
  /** At least one. */
  readonly steps: readonly TourStep[];
  readonly onEnd: (result: TourResult) => void;
}

/** The step at hand: a spotlight on its element and a card beside it. */
export function TourSteps({ name, steps, onEnd }: TourStepsProps) {
  const [index, setIndex] = useState(0);
  const step = steps[index];
  // Step has no key, so one instance lives through all steps. A key per index would reset moved
  // each time, and the status line would stay silent.
  return step && <Step name={name} step={step} index={index} total={steps.length} onGo={setIndex} onEnd={onEnd} />;
}

interface StepProps extends Omit<TourStepsProps, 'steps'> {
  readonly step: TourStep;
  readonly index: number;
  readonly total: number;
  readonly onGo: (index: number) => void;
}

function Step({ name, step, index, total, onGo, onEnd }: StepProps) {
  const t = useTexts();
  const say = useSay();
  const stage = useRef<HTMLDivElement>(null);
  const card = useRef<HTMLElement>(null);
  const next = useRef<HTMLButtonElement>(null);
  const layout = useTourLayout(step, stage, card);
  const isLast = index === total - 1;
  const progress = t('help.tour.progress', { current: index + 1, total });
  /** The dialog's own name and text say the first step. */
  const [moved, setMoved] = useState(false);

  // Runs before the browser paints, whenever the step is another object. 'nearest' leaves alone an
  // element that is already in full view. Focus moves only if no button in the card holds it, for
  // example after Back has vanished on the first step.
  useLayoutEffect(() => {
    targetOf(step)?.scrollIntoView({
      block: 'nearest',
      inline: 'nearest',
      behavior: matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth',
    });
    // The button that was pressed may have gone with its step.
    if (!card.current?.querySelector('button:focus')) next.current?.focus({ preventScroll: true });
  }, [step]);

  // A target outside the tour is ignored, not wrapped: on the last of 8 steps ArrowRight asks for
  // index 8 and stays at 7, so these keys cannot complete the tour.
  const go = (to: number) => {
    if (to < 0 || to >= total) return;
    setMoved(true);
    onGo(to);
  };

  // Keeps the key from handlers further up, and lets wrapTab see it before the filter below
  // returns for keys such as Tab.
  const typed = (event: KeyboardEvent<HTMLElement>) => {
    event.stopPropagation();
    wrapTab(event);
    const way = ways[event.key];
    if (way === undefined || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    go(index + way);
  };

  // A turn over the card's text is left to that text, and one with Ctrl to the browser, which may
  // zoom. Any other scrolls what holds the element, or the app's scroller where there is none.
  const turned = ({ deltaX, deltaY, ctrlKey, target }: WheelEvent) => {
    const isInText = target instanceof Element && target.closest(`.${styles.text ?? ''}`);
    if (ctrlKey || isInText) return;
    scrollerOf(targetOf(step))?.scrollBy({ left: deltaX, top: deltaY, behavior: 'instant' });
  };

  // Before there is a layout the backdrop is dark and the card sits at 0, 0 with data-placed
  // false; it is rendered all the same, so that its ref is set.
  const { spotlight = null, missing = false } = layout ?? {};
  const place = layout?.card;
  return (
    <div ref={stage} className={styles.stage} onWheel={turned}>
      <div
        className={styles.around}
        data-dark={spotlight === null}
        // The second press of a double click was meant for what has started the tour.
        onClick={({ detail }) => detail < 2 && onEnd('skipped')}
      />
      {spotlight && <div className={styles.spotlight} style={spotlight} />}
      <section
        ref={card}
        className={styles.card}
        data-placement={place?.placement}
        data-placed={place !== undefined}
        style={{ left: place?.left ?? 0, top: place?.top ?? 0 }}
        tabIndex={-1}
        onKeyDown={typed}
      >
        {typeof place?.arrow === 'number' && (
          <i className={styles.arrow} style={{ '--arrow': `${place.arrow}px` } as React.CSSProperties} />
        )}
        <header>
          <Icon name="sparkles" />
          <strong>{say(name)}</strong>
          <span>{progress}</span>
          <IconButton icon="close" size="sm" label={t('help.tour.close')} onClick={() => onEnd('skipped')} />
        </header>
        <div className={styles.text}>
          <h2 id={tourTitleId}>{say(step.title)}</h2>
          <p id={tourTextId}>{say(step.text)}</p>
          {missing && (
            <Notice tone="info" icon="info">
              {t('help.tour.missing')}
            </Notice>
          )}
        </div>
        <ol className={styles.dots} aria-hidden>
          {Array.from({ length: total }, (_, dot) => (
            <li key={dot} data-state={dot === index ? 'current' : dot < index ? 'done' : undefined} />
          ))}
        </ol>
        <footer>
          {!isLast && (
            <ActionButton type="button" className={classWords('ghost', styles.skip)} onClick={() => onEnd('skipped')}>
              {t('help.tour.skip')}
            </ActionButton>
          )}
          {index > 0 && (
            <ActionButton type="button" onClick={() => go(index - 1)}>
              {t('help.tour.back')}
            </ActionButton>
          )}
          <ActionButton
            ref={next}
            autoFocus
            type="button"
            className="btn-primary"
            onClick={() => (isLast ? onEnd('completed') : go(index + 1))}
          >
            {t(isLast ? 'help.tour.done' : 'help.tour.next')}
          </ActionButton>
        </footer>
        <Said role="status">{moved && `${progress}. ${say(step.title)}. ${say(step.text)}`}</Said>
      </section>
    </div>
  );
}
