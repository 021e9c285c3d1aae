/*
 * Draws a Fluent RadioGroup from a list of options and leaves the chosen value to the caller. A
 * choice comes back from the library as a plain string, is looked up among the options and only
 * then reported through onChange.
 */
import { Radio, RadioGroup } from '@fluentui/react-components';
import type { IconName } from './icons';
import { Icon } from './Icon';
import './Segmented.css';

interface SegmentedProps<Value extends string> {
  readonly label: string;
  readonly value: Value;
  readonly options: readonly {
    readonly value: Value;
    readonly label: string;
    readonly icon?: IconName | undefined;
    readonly disabled?: boolean | undefined;
  }[];
  readonly disabled?: boolean | undefined;
  readonly onChange: (value: Value) => void;
}

/** One choice out of two to four, such as the options of a setting. */
export function Segmented<Value extends string>({
  label,
  value,
  options,
  disabled = false,
  onChange,
}: SegmentedProps<Value>) {
  const choose = (chosen: string) => {
    // The lookup turns the string back into the type Value without a cast. A string that matches
    // no option is dropped. Option values must differ, since they are also the React keys.
    const option = options.find((one) => one.value === chosen);
    if (option) onChange(option.value);
  };
  return (
    <RadioGroup
      className="segmented"
      layout="horizontal"
      aria-label={label}
      value={value}
      disabled={disabled}
      onChange={(_, data) => choose(data.value)}
    >
      {options.map((option) => (
        <Radio
          key={option.value}
          value={option.value}
          disabled={disabled || option.disabled === true}
          label={
            <span className="segment">
              {option.icon && <Icon name={option.icon} />}
              {option.label}
            </span>
          }
        />
      ))}
    </RadioGroup>
  );
}
