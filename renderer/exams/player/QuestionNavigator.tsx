/*
 * Turns the platform's list of places into tiles for QuestionList and a chosen tile back into a
 * navigation target. When the platform gives no list, a line with position and total stands in.
 * The count of answered places is exported so that other parts of the player show the same number.
 */
import type { NavigationTarget, QuestionState } from '../../../bridge/player';
import { useTexts } from '../../kit/texts/texts';
import { QuestionList } from '../questionPage/QuestionList';
import styles from './PlayerLayout.module.css';

interface QuestionNavigatorProps {
  readonly state: QuestionState;
  readonly locked: boolean;
  readonly onNavigate: (target: NavigationTarget) => void;
  /** Leads whoever works by ear or keyboard past the list. */
  readonly onSkip?: () => void;
}

/**
 * Two answered places out of five give 2. A missing list gives 0, so callers check `navigation`
 * first to tell unknown from none.
 */
export const answeredCount = ({ navigation = [] }: QuestionState): number =>
  navigation.filter(({ status }) => status === 'answered').length;

/** The list of questions, as far as the platform shows it. */
export function QuestionNavigator({ state, locked, onNavigate, onSkip }: QuestionNavigatorProps) {
  const t = useTexts();
  const { navigation, position, total } = state;
  if (!navigation) return <p className={styles.noList}>{t('examPlayer.noList', { position, total })}</p>;
  // A tile needs both an unlocked player and the platform's leave to go there. Its status also
  // forms a text key, so each status value needs a text under `examPlayer`.
  return (
    <QuestionList
      progress={t('examPlayer.progress', { answered: answeredCount(state), total })}
      tiles={navigation.map((place) => ({
        position: place.position,
        label: t(place.active ? 'examPlayer.navItemCurrent' : 'examPlayer.navItem', {
          position: place.position,
          status: t(`examPlayer.${place.status}`),
        }),
        mark: place.status === 'answered' ? 'check' : null,
        current: place.active,
        disabled: locked || !place.navigable,
      }))}
      legend={[
        { mark: 'check', label: t('examPlayer.answered') },
        { mark: null, label: t('examPlayer.unanswered') },
      ]}
      skip={onSkip && { label: t('examPlayer.skipToQuestion'), onClick: onSkip }}
      onSelect={(chosen) => onNavigate({ kind: 'position', position: chosen })}
    />
  );
}
