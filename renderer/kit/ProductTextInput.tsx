import { Input, useMergedRefs } from '@fluentui/react-components';
import type { ComponentPropsWithRef, ReactElement } from 'react';
import { capitalization } from './texts/capitalization';
import { classWords } from './classWords';
import './Field.css';
import { FieldLabel } from './FieldLabel';
import { fieldText } from './texts/fieldText';

export interface ProductTextInputProps extends Omit<
  ComponentPropsWithRef<'input'>,
  'value' | 'defaultValue' | 'type' | 'size' | 'children'
> {
  /** The field's name; above the field with showLabel, else only said. */
  readonly label?: string | undefined;
  readonly showLabel?: boolean | undefined;
  readonly value?: string | number | undefined;
  readonly defaultValue?: string | number | undefined;
  readonly type?: 'text' | 'search' | 'email' | 'password' | 'tel' | 'url' | 'number' | 'date' | 'time' | undefined;
  /** A width in characters: below 12 the field is a small one. */
  readonly size?: number | undefined;
  /** Stands inside the field, before its text. */
  readonly contentBefore?: ReactElement;
  readonly contentAfter?: ReactElement;
}

/** The window's text field of one line. Its reference is the native input. */
export function ProductTextInput({
  label,
  showLabel = false,
  value,
  defaultValue,
  className = '',
  style,
  size = 20,
  type = 'text',
  ref,
  autoCapitalize,
  onChange,
  id,
  ...rest
}: ProductTextInputProps) {
  const control = useMergedRefs(ref);
  const field = (fieldId: string | undefined) => (
    <Input
      {...rest}
      ref={control}
      id={fieldId}
      type={type}
      {...fieldText({ value, defaultValue })}
      onChange={(event) => onChange?.(event)}
      size={size < 12 ? 'small' : 'medium'}
      autoCapitalize={capitalization(autoCapitalize)}
      aria-label={showLabel && label ? undefined : label || rest['aria-label'] || rest.placeholder}
      className={classWords(
        'product-field',
        className.split(/\s+/).includes('recipient-input') && 'product-recipient-field',
      )}
      input={{ className: classWords('product-field-control', className), style }}
    />
  );
  return showLabel && label ? (
    <FieldLabel text={label} id={id}>
      {field}
    </FieldLabel>
  ) : (
    field(id)
  );
}
