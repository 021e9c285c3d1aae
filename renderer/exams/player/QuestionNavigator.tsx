import type { NavigationTarget, QuestionState } from '../../../bridge/player';
import { useTexts } from '../../kit/texts/texts';
import { QuestionGrid, QuestionMark } from '../questionPage/QuestionGrid';
import styles from './QuestionNavigator.module.css';

interface QuestionNavigatorProps {
  readonly state: QuestionState;
  readonly locked: boolean;
  readonly onNavigate: (target: NavigationTarget) => void;
  /** Leads whoever works by ear or keyboard past the list. */
  readonly onSkip?: () => void;
}

export const answeredCount = ({ navigation = [] }: QuestionState): number =>
  navigation.filter(({ status }) => status === 'answered').length;

/** The list of questions, as far as the platform shows it. */
export function QuestionNavigator({ state, locked, onNavigate, onSkip }: QuestionNavigatorProps) {
  const t = useTexts();
  const { navigation, position, total } = state;
  if (!navigation) return <p className={styles.progress}>{t('examPlayer.noList', { position, total })}</p>;
  return (
    <div className={styles.navigator}>
      <p className={styles.progress}>{t('examPlayer.progress', { answered: answeredCount(state), total })}</p>
      {onSkip && (
        <button type="button" className={styles.skip} onClick={onSkip}>
          {t('examPlayer.skipToQuestion')}
        </button>
      )}
      <QuestionGrid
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
        onSelect={(chosen) => onNavigate({ kind: 'position', position: chosen })}
      />
      <ul className={styles.legend} aria-hidden>
        <li>
          <QuestionMark mark="check" />
          {t('examPlayer.answered')}
        </li>
        <li>
          <QuestionMark mark={null} />
          {t('examPlayer.unanswered')}
        </li>
      </ul>
    </div>
  );
}
