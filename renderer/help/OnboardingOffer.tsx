/*
 * Shows a card that offers the introduction, and announces it to screen readers. The outer
 * component gathers what the decision needs and leaves it to offersOnboarding; the card is mounted
 * only while the answer is yes. Once mounted it waits for the delay, appears and reports back,
 * which sets the announcement. Unmounting cancels a running delay, so a card that comes back waits
 * the full time again.
 */
import { useContext, useEffect, useEffectEvent, useId, useState } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Badge } from '../kit/Badge';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { useDialogOpen } from '../kit/page/useDialogOpen';
import { SaidOnce } from '../kit/SaidOnce';
import { useTexts } from '../kit/texts/texts';
import { SignInNoticeContext } from '../workspace/signInNotice';
import { useSnapshots } from '../workspace/useSnapshots';
import { offersOnboarding } from './firstUse';
import type { HelpArea } from './helpAreas';
import styles from './OnboardingOffer.module.css';

/** Long enough to look around first. */
const delayMs = 1200;
/**
 * The gap in pixels between the toasts and the card.
 */
const aboveToasts = 10;

interface OnboardingOfferProps {
  readonly area: HelpArea;
  readonly answered: boolean;
  readonly helpOpen: boolean;
  readonly touring: boolean;
  readonly onStart: () => void;
  readonly onSkip: () => void;
}

/** Offers a new account the introduction, once, beside what it does. */
export function OnboardingOffer({ onStart, onSkip, ...now }: OnboardingOfferProps) {
  const onboarding = useSnapshots()?.account?.onboarding;
  const t = useTexts();
  // Any sign-in notice in the context counts as expired.
  const expired = useContext(SignInNoticeContext) !== null;
  const dialogOpen = useDialogOpen();
  /** It makes room for every dialog and comes again, which is no news. */
  const [news, setNews] = useState<string | null>(null);
  // Keeps the first sentence once it is set. A card that appears again leaves the state unchanged,
  // and the announcer, which stays mounted beside the card, gets no new text.
  const shown = () => setNews((known) => known ?? t('help.offer.announce'));
  return (
    <>
      {offersOnboarding({ ...now, onboarding, expired, dialogOpen }) && (
        <Offer onShown={shown} onStart={onStart} onSkip={onSkip} />
      )}
      <SaidOnce sentence={news} />
    </>
  );
}

interface OfferProps extends Pick<OnboardingOfferProps, 'onStart' | 'onSkip'> {
  readonly onShown: () => void;
}

function Offer({ onShown, onStart, onSkip }: OfferProps) {
  const t = useTexts();
  // Keeps the ids of title and text unique on the page.
  const id = useId();
  const [shown, setShown] = useState(false);
  // Lets the timer call the latest onShown, although the effect runs only on mounting.
  const show = useEffectEvent(() => {
    setShown(true);
    onShown();
  });
  useEffect(() => {
    const timer = setTimeout(() => show(), delayMs);
    return () => clearTimeout(timer);
  }, []);

  if (!shown) return null;
  return (
    <section
      ref={stayAboveToasts}
      className={styles.offer}
      role="dialog"
      aria-labelledby={`${id}title`}
      aria-describedby={`${id}text`}
    >
      <IconButton icon="close" size="sm" className={styles.close} label={t('help.offer.close')} onClick={onSkip} />
      <Badge tint="violet" icon="sparkles" />
      <div>
        <p className={styles.eyebrow}>{t('help.offer.eyebrow')}</p>
        <h2 id={`${id}title`}>{t('help.offer.title')}</h2>
      </div>
      <p id={`${id}text`}>{t('help.offer.text')}</p>
      <footer>
        <ActionButton type="button" className="btn-primary" onClick={onStart}>
          {t('help.offer.start')}
        </ActionButton>
        <ActionButton type="button" onClick={onSkip}>
          {t('help.offer.skip')}
        </ActionButton>
      </footer>
      <p className={styles.note}>
        <Icon name="help" size={14} />
        {t('help.offer.note')}
      </p>
    </section>
  );
}

/** Both stand in the same corner, and a toast leaves by itself. */
function stayAboveToasts(card: HTMLElement | null): (() => void) | undefined {
  // Looked up once, when the card is attached. Without a toast viewport at that moment the card is
  // not lifted. The function stands at module level, so React sees the same ref on each render and
  // does not attach it anew.
  const toasts = document.querySelector<HTMLElement>('.toast-viewport');
  if (!card || !toasts) return;
  // An observer also reports once when it starts, so toasts that are already showing lift the card
  // from the beginning.
  const sizes = new ResizeObserver(() => {
    const height = toasts.offsetHeight;
    // Toasts 60 pixels high lift the card by 70px. With no height the gap is dropped too, and the
    // lift is 0px.
    card.style.setProperty('--lift', `${height > 0 ? height + aboveToasts : 0}px`);
  });
  sizes.observe(toasts);
  // React runs a cleanup returned by a ref when the card is removed, which ends the observation.
  return () => sizes.disconnect();
}
