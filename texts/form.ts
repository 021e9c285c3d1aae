/** One text: German, then English. `{{name}}` stands for a value that is put in when the text is shown. */
export type Text = readonly [german: string, english: string];

export interface Texts {
  readonly [key: string]: Text | Texts;
}

export type Language = 'de' | 'en';

/** "mail.messages_one" and "mail.messages_other" are asked for as "mail.messages", with a count. */
type Asked<Key extends string> = Key extends `${infer Base}_one` | `${infer Base}_other` ? Base : Key;

export type KeysOf<Tree> = {
  [Key in keyof Tree & string]: Tree[Key] extends Text ? Asked<Key> : `${Key}.${KeysOf<Tree[Key]>}`;
}[keyof Tree & string];
