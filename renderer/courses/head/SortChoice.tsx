/*
 * Lets the user pick one of the sort orders from a dropdown, where each order is shown as a
 * translated name with an arrow for its direction.
 */
import { Dropdown, Option } from '@fluentui/react-components';
import type { TextKey } from '../../../texts';
import { useTexts } from '../../kit/texts/texts';
import { sortOrders, type SortOrder } from '../model/itemOrder';
import styles from './SortChoice.module.css';

/**
 * The keys are what stands before the dash in a sort order. One that is missing here is shown with
 * the text for the name.
 */
const names: Readonly<Record<string, TextKey>> = {
  name: 'courses.sortName',
  date: 'courses.sortDate',
  size: 'courses.sortSize',
};

interface SortChoiceProps {
  readonly order: SortOrder;
  readonly onOrder: (order: SortOrder) => void;
}

export function SortChoice({ order, onOrder }: SortChoiceProps) {
  const t = useTexts();
  // An order written date-asc splits into date and asc and gives the date text with ↑. Anything
  // but asc gives ↓.
  const labelOf = (one: SortOrder): string => {
    const [by = '', direction] = one.split('-');
    return `${t(names[by] ?? 'courses.sortName')} ${direction === 'asc' ? '↑' : '↓'}`;
  };
  return (
    <Dropdown
      className={`product-field ${styles.sort ?? ''}`}
      aria-label={t('courses.sortLabel')}
      value={labelOf(order)}
      selectedOptions={[order]}
      onOptionSelect={(_, { optionValue }) => {
        // The dropdown reports a plain string or undefined. Looking it up in sortOrders restores
        // the exact type and drops what is not in the list.
        const chosen = sortOrders.find((one) => one === optionValue);
        if (chosen) onOrder(chosen);
      }}
    >
      {sortOrders.map((one) => (
        <Option key={one} value={one}>
          {labelOf(one)}
        </Option>
      ))}
    </Dropdown>
  );
}
