/*
 * Ties a visible label to a field by handing the field's id to a render function; a generated id
 * steps in when none is given.
 */
import { useId, type ReactNode } from 'react';

interface FieldLabelProps {
  readonly text: string;
  readonly id: string | undefined;
  readonly children: (id: string) => ReactNode;
}

/** A field with its name above it. */
export function FieldLabel({ text, id, children }: FieldLabelProps) {
  const made = useId();
  const field = id ?? made;
  return (
    <span className="product-labelled">
      <label htmlFor={field}>{text}</label>
      {children(field)}
    </span>
  );
}
