const values = ['off', 'none', 'on', 'sentences', 'words', 'characters'] as const;

/** The value of an autocapitalize attribute, when it is one that the browser knows. */
export const capitalization = (value: string | undefined): (typeof values)[number] | undefined =>
  values.find((known) => known === value);
