/*
 * Offers three choices for the open level: list or grid, the sort order, and all items or only new
 * ones. The current values come in as props and decide which button is pressed, so a click shows
 * its effect only after the parent has taken the change and drawn this again.
 */
import { ActionButton } from '../../kit/ActionButton';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import type { ScreenState } from '../model/screenState';
import styles from './CommandBar.module.css';
import { SortChoice } from './SortChoice';

type Looks = Pick<ScreenState, 'view' | 'order' | 'onlyNew'>;

interface LevelLooksProps extends Looks {
  /**
   * Gets just the field that was chosen, such as the view alone, so the receiver must merge it
   * into its state and not replace the state with it.
   */
  readonly onChange: (change: Partial<Looks>) => void;
}

/** How the open level is shown. */
export function LevelLooks({ view, order, onlyNew, onChange }: LevelLooksProps) {
  const t = useTexts();
  // The values stay literal types through as const; as plain strings they would not fit the view
  // that onChange takes.
  const views = [
    { value: 'list', icon: 'list', label: t('courses.viewList') },
    { value: 'grid', icon: 'grid', label: t('courses.viewGrid') },
  ] as const;
  // A boolean is no valid key type in React, so the label is the key and the two texts must
  // differ.
  const filters = [
    { value: false, label: t('courses.filterAll') },
    { value: true, label: t('common.new') },
  ];
  return (
    <>
      <span className={styles.views} role="group" aria-label={t('courses.viewMode')}>
        {views.map(({ value, icon, label }) => (
          <IconButton
            key={value}
            icon={icon}
            label={label}
            active={view === value}
            aria-pressed={view === value}
            onClick={() => onChange({ view: value })}
          />
        ))}
      </span>
      <SortChoice order={order} onOrder={(chosen) => onChange({ order: chosen })} />
      <span className={styles.filters} role="group" aria-label={t('courses.filterLabel')}>
        {filters.map(({ value, label }) => (
          <ActionButton
            key={label}
            type="button"
            className="btn-sm ghost"
            aria-pressed={onlyNew === value}
            onClick={() => onChange({ onlyNew: value })}
          >
            {label}
          </ActionButton>
        ))}
      </span>
    </>
  );
}
