/*
 * Holds the state of the help panel and of the running tour, and returns two pieces for the page
 * to place: the button and the layer with offer, panel and tour. The help opens from the button or
 * with F1. A tour can start from the panel, from the offer or from a window event; all three go
 * through `startTour`, which notes the origin. When the tour ends, that origin helps to decide
 * which answer is stored and whether the button gets the focus.
 */
import { useCallback, useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { validDiscordInvite } from '../../bridge/community';
import type { OnboardingState } from '../../bridge/workspace';
import { IconButton } from '../kit/IconButton';
import { onDemand } from '../kit/onDemand';
import { isDialogOpen } from '../kit/page/dialogs';
import { useWindowKeys } from '../kit/page/useWindowKeys';
import { useTexts } from '../kit/texts/texts';
import { onboardingAnswer, type TourOrigin, type TourResult } from './firstUse';
import type { HelpArea } from './helpAreas';
import { OnboardingOffer } from './OnboardingOffer';
import type { TourId } from './tours';

/**
 * The dynamic imports keep panel and tour out of the code that loads with this hook.
 */
const HelpPanel = onDemand(async () => (await import('./HelpPanel')).HelpPanel);
const GuidedTour = onDemand(async () => (await import('./GuidedTour')).GuidedTour);

interface HelpCenterInputs {
  /** What is on screen. */
  readonly area: HelpArea;
  /** The invitation to the community as it was given. */
  readonly community: unknown;
  /** Clears away what would lie over the window. */
  readonly onBegin: () => void;
  readonly onOpenChangelog: () => void;
  readonly onOpenTechChat: () => void;
}

interface HelpCenter {
  /** For the top bar. */
  readonly button: ReactNode;
  /** Stands right after the top bar, also for whoever goes by the Tab key. */
  readonly layer: ReactNode;
}

interface RunningTour {
  readonly tour: TourId;
  readonly origin: TourOrigin;
}

/** The help with its tours, and the offer of a first one. Only the button and the offer are there from the start. */
export function useHelpCenter(inputs: HelpCenterInputs): HelpCenter {
  const { area, community, onBegin, onOpenChangelog, onOpenTechChat } = inputs;
  const t = useTexts();
  // Kept so that the focus has somewhere to go when the offer or its tour is over.
  const button = useRef<HTMLButtonElement>(null);
  /** Null until it is opened for the first time: its code loads then. */
  const [open, setOpen] = useState<boolean | null>(null);
  // Null while no tour runs. The origin is stored with the tour because it is needed again at its
  // end.
  const [running, setRunning] = useState<RunningTour | null>(null);
  // Covers answers given since this hook was mounted; the offer hears of them without waiting for
  // the storing.
  const [answered, setAnswered] = useState(false);

  const openHelp = () => {
    onBegin();
    setOpen(true);
  };

  useWindowKeys(true, (event) => {
    // F1 together with a modifier is another shortcut and is left alone.
    if (event.key !== 'F1' || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
    // Stands before the check for a dialog, so the browser's own reaction to F1 is held back even
    // when the help does not open.
    event.preventDefault();
    if (!isDialogOpen()) openHelp();
  });

  // Clears the window and closes the help before the tour begins, since the tour points at what
  // lies below them.
  const startTour = (tour: TourId, origin: TourOrigin) => {
    onBegin();
    // True becomes false, but null stays null: a tour that starts before the help was ever opened
    // must not mount the panel and load its code.
    setOpen((known) => known && false);
    // A tour that already runs stays, with its origin; a second start does not replace it.
    setRunning((known) => known ?? { tour, origin });
  };

  // Lets the listener below be attached once and still call the `startTour` of the latest render,
  // with the current `onBegin`.
  const asked = useEffectEvent(() => startTour('onboarding', 'help'));
  useEffect(() => {
    const start = () => asked();
    window.addEventListener('tovilo:start-app-tour', start);
    return () => window.removeEventListener('tovilo:start-app-tour', start);
  }, []);

  // Marks the question as answered before it waits for the storing. If the storing reports an
  // error, that is logged and the answer still holds for as long as this hook is mounted.
  const record = async (state: OnboardingState) => {
    setAnswered(true);
    const answer = await window.api.setOnboarding(state);
    if (!answer.ok) console.warn('[Help] The answer to the first-use tour was not kept:', answer.error);
  };

  const focusButton = () => button.current?.focus({ preventScroll: true });

  // `running` is the value of this render, so it can still be read after `setRunning(null)`. A
  // tour other than the onboarding, such as "mail", ends at the return and stores nothing. For the
  // onboarding, `onboardingAnswer` may also give no answer, and then what was stored before
  // stands.
  const ended = (result: TourResult) => {
    setRunning(null);
    if (running?.tour !== 'onboarding') return;
    const answer = onboardingAnswer(running.origin, result);
    if (answer) void record(answer);
    if (running.origin === 'offer') focusButton();
  };

  // Sets false and not null, so the panel stays mounted once it has been opened. The callback
  // keeps its identity from render to render.
  const close = useCallback(() => setOpen(false), []);

  return {
    button: (
      <IconButton
        ref={button}
        icon="help"
        className="help-entry"
        label={t('help.open')}
        title={t('help.openTooltip')}
        active={open === true}
        aria-haspopup="dialog"
        aria-expanded={open === true}
        onClick={openHelp}
      />
    ),
    layer: (
      <>
        <OnboardingOffer
          area={area}
          answered={answered}
          helpOpen={open === true}
          touring={running !== null}
          onStart={() => {
            // "started" is recorded at once, so there is an answer even if the tour is never
            // brought to its end.
            void record('started');
            startTour('onboarding', 'offer');
          }}
          onSkip={() => {
            // The focus goes to the help button, where the tour can be found later.
            void record('dismissed');
            focusButton();
          }}
        />
        {open !== null && (
          <HelpPanel
            open={open}
            area={area}
            community={validDiscordInvite(community)}
            onClose={close}
            onStartTour={(tour) => startTour(tour, 'help')}
            onOpenChangelog={onOpenChangelog}
            onOpenTechChat={onOpenTechChat}
          />
        )}
        {running && <GuidedTour tour={running.tour} onEnd={ended} />}
      </>
    ),
  };
}
