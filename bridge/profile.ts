/** What the trainee is called. */
export interface DisplayNames {
  /** The account's user id, by which its picture is found. */
  readonly avatarId: string;
  /** The short name made from the platform's data. */
  readonly eCampusName: string;
  /** The name chosen on this computer. */
  readonly displayName: string | null;
  /** The one in use. */
  readonly name: string;
}

/** How many characters a chosen name may have. */
export const longestDisplayName = 32;

export type SetDisplayNameAnswer =
  | { readonly saved: true; readonly names: DisplayNames }
  | { readonly saved: false; readonly problem: 'length' | 'characters' | 'taken' };

/** Whether the trainee has rated a day, "YYYY-MM-DD". */
export interface FeedbackStatus {
  readonly date: string;
  readonly rated: boolean;
}
