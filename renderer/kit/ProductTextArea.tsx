/*
 * Wraps Fluent's Textarea with the window's own classes, text handling and naming. The field is
 * built by a function of its id, because it is either drawn alone with the given id or handed to
 * FieldLabel, which supplies one. With a visible label no aria-label is set; otherwise the name is
 * the label, then a given aria-label, then the placeholder.
 */
import { Textarea, useMergedRefs } from '@fluentui/react-components';
import type { ComponentPropsWithRef } from 'react';
import { capitalization } from './texts/capitalization';
import { classWords } from './classWords';
import './Field.css';
import { FieldLabel } from './FieldLabel';
import { fieldText } from './texts/fieldText';

export interface ProductTextAreaProps extends Omit<
  ComponentPropsWithRef<'textarea'>,
  'value' | 'defaultValue' | 'children'
> {
  /** The field's name; above the field with showLabel, else only said. */
  readonly label?: string | undefined;
  readonly showLabel?: boolean | undefined;
  readonly value?: string | number | undefined;
  readonly defaultValue?: string | number | undefined;
}

/** The window's text field of several lines. Its reference is the native text area. */
export function ProductTextArea({
  label,
  showLabel = false,
  value,
  defaultValue,
  className = '',
  style,
  autoCapitalize,
  onChange,
  id,
  ref,
  ...rest
}: ProductTextAreaProps) {
  const control = useMergedRefs(ref);
  // A className of "note wide" puts "note-field wide-field" on the outer box, while the native
  // text area gets "note wide" itself. Filtering drops the empty string that splitting an empty
  // className yields.
  const words = className.split(/\s+/).filter(Boolean);
  const field = (fieldId: string | undefined) => (
    <Textarea
      {...rest}
      ref={control}
      id={fieldId}
      {...fieldText({ value, defaultValue })}
      onChange={(event) => onChange?.(event)}
      autoCapitalize={capitalization(autoCapitalize)}
      aria-label={showLabel && label ? undefined : label || rest['aria-label'] || rest.placeholder}
      className={classWords('product-field product-area', ...words.map((word) => `${word}-field`))}
      textarea={{ className: classWords('product-area-control', className), style }}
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
