/*
 * Shows the kit's buttons side by side in their looks and states: main, plain, dangerous and quiet
 * ones, then disabled, busy, small and large ones, then icon buttons and tabs. Nearly all of them
 * do nothing when pressed. Only the tabs carry a choice, and it belongs to the parent: the value
 * comes in as filter and a new one goes out through onFilter.
 */
import { ActionButton } from '../ActionButton';
import { BusyIcon } from '../BusyIcon';
import { CountBadge } from '../CountBadge';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { RefreshButton } from '../RefreshButton';
import { Section } from '../Section';
import { Tabs } from '../Tabs';
import { useTexts } from '../texts/texts';

/**
 * The two props work as a pair. A parent that takes the call of onFilter but does not hand the new
 * value back leaves the tabs where they were.
 */
interface ButtonsProps {
  /**
   * The same two words are the values of the tabs below, so a third choice has to be added here,
   * in onFilter, in the tab list and in the state of Gallery.
   */
  readonly filter: 'all' | 'new';
  /**
   * Gets the value of the chosen tab, 'all' or 'new', not its translated label.
   */
  readonly onFilter: (filter: 'all' | 'new') => void;
}

/**
 * Texts are borrowed from other areas of the program, so the buttons appear with wording of real
 * length in either language.
 */
export function Buttons({ filter, onFilter }: ButtonsProps) {
  const t = useTexts();
  return (
    <Section title="ActionButton, IconButton, Tabs">
      <div className="gallery-line">
        <ActionButton type="button" className="btn-primary">
          <Icon name="compose" />
          {t('mail.compose')}
        </ActionButton>
        <ActionButton type="button">{t('common.cancel')}</ActionButton>
        <ActionButton type="button" className="btn-danger">
          {t('deleteData.confirm')}
        </ActionButton>
        <ActionButton type="button" className="ghost" title={t('common.openInEcampus')}>
          <Icon name="externalLink" />
          {t('common.open')}
        </ActionButton>
      </div>
      <div className="gallery-line">
        <ActionButton type="button" className="btn-primary" disabled>
          <BusyIcon busy icon="send" />
          {t('signIn.waiting')}
        </ActionButton>
        <ActionButton type="button" disabled>
          {t('common.save')}
        </ActionButton>
        <ActionButton type="button" className="ghost" disabled>
          {t('common.discard')}
        </ActionButton>
        <ActionButton type="button" className="btn-primary btn-sm">
          {t('common.new')} <CountBadge variant="button">4</CountBadge>
        </ActionButton>
        <ActionButton type="button" className="btn-lg">
          {t('common.retry')}
        </ActionButton>
      </div>
      <div className="gallery-line">
        <IconButton icon="search" label={t('design.search.open')} />
        <IconButton icon="panel" label={t('courses.tree.show')} active aria-pressed />
        <IconButton icon="close" size="sm" label={t('common.close')} title={t('common.closeHint')} />
        <RefreshButton onClick={() => undefined} />
        <RefreshButton onClick={() => undefined} busy disabled />
        <Tabs
          label={t('courses.viewControls')}
          value={filter}
          tabs={[
            { value: 'all', label: t('courses.filterAll') },
            { value: 'new', label: t('courses.sectionNew') },
          ]}
          onChange={onFilter}
        />
      </div>
    </Section>
  );
}
