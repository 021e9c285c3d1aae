import { useEffect, useEffectEvent, useState } from 'react';
import type { NavigationRequest } from '../../bridge/navigation';
import { useAppearance } from '../kit/look/useAppearance';
import { onDemand } from '../kit/onDemand';
import { focusHeading } from '../kit/page/focusHeading';
import { useDialogOpen } from '../kit/page/useDialogOpen';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import { appLanguage, changeAppLanguage, currentLocale, useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import { useWatched } from '../kit/watched';
import { useProfile } from '../workspace/useProfile';
import { Setup } from './Setup';
import { SetupBanner } from './SetupBanner';

export interface FirstRunExperienceProps {
  readonly onGoTo: (request: NavigationRequest) => void;
  readonly onOpenOutlook: () => void;
}

const SetupDialog = onDemand(async () => (await import('./SetupDialog')).SetupDialog);

/** Greets whoever is new with the setup, and offers it to others. At first it only finds out which of them this is. */
export function FirstRunExperience(ways: FirstRunExperienceProps) {
  const t = useTexts();
  const toasts = useToast();
  const [setup] = useState(() => new Setup());
  const state = useWatched(setup.state);
  const { chooseTheme, theme } = useAppearance();
  const language = appLanguage(currentLocale());
  const accountKnown = useProfile().names !== null;
  const generation = useSessionGeneration();
  const dialogOpen = useDialogOpen();
  const [opened, setOpened] = useState(false);
  const shown = state?.shown;
  if (shown === 'dialog' && !opened) setOpened(true);

  const load = useEffectEvent(() =>
    setup.load({ theme, language }, (look) => {
      chooseTheme(look.theme);
      void changeAppLanguage(look.language);
    }),
  );
  // What kept it from being read at first has passed once it is known who has signed in.
  useEffect(() => void load(), [accountKnown]);
  useEffect(() => setup.leave, [setup]);

  const ask = useEffectEvent(async () => {
    if (await load()) setup.openAnew();
    else toasts.error(t('firstRun.unavailable'), { key: 'first-run' });
  });
  useEffect(() => {
    const asked = () => void ask();
    window.addEventListener('tovilo:open-first-run', asked);
    return () => window.removeEventListener('tovilo:open-first-run', asked);
  }, []);

  useEffect(() => {
    if (shown === 'soon' && !dialogOpen) setup.open();
  }, [setup, shown, dialogOpen]);
  const isThere = shown !== undefined && shown !== 'nothing';
  useEffect(() => {
    if (!isThere) return;
    // The banner goes with its buttons, of which one has the focus, or would get it back from the dialog.
    return () => {
      if (document.activeElement === document.body) focusHeading();
    };
  }, [isThere]);
  // One by one: the window takes over a theme and a language at different moments.
  useEffect(() => setup.follow({ theme }), [setup, theme]);
  useEffect(() => setup.follow({ language }), [setup, language]);
  useEffect(() => setup.signInChanged, [setup, generation]);
  useRetryAfterSignIn(Boolean(state?.waiting), () => void setup.searchAgain());

  if (!state) return null;
  return (
    <>
      {(shown === 'offer' || shown === 'resume') && (
        <SetupBanner resumes={shown === 'resume'} message={state.message} onOpen={setup.open} onLater={setup.putOff} />
      )}
      {opened && <SetupDialog setup={setup} state={state} {...ways} />}
    </>
  );
}
