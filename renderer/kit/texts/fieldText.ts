interface FieldText<Value> {
  readonly value?: Value;
  readonly defaultValue?: Value;
}

/** A field's text, of a number too; what the caller left out stays out, since it decides who holds the text. */
export const fieldText = ({ value, defaultValue }: FieldText<string | number | undefined>): FieldText<string> => ({
  ...(value === undefined ? {} : { value: String(value) }),
  ...(defaultValue === undefined ? {} : { defaultValue: String(defaultValue) }),
});
