interface NewsBase {
  readonly id: string;
  /** A navigation target as text. */
  readonly target: string;
  /** In milliseconds. */
  readonly timestamp: number;
}

/** Something new on the platform, as the window's list of notifications gets it. */
export type NewsItem = NewsBase &
  (
    | { readonly kind: 'mail'; readonly section: 'mail'; readonly sender: string; readonly subject: string }
    | { readonly kind: 'exams'; readonly section: 'exams'; readonly exam: string }
    | { readonly kind: 'materials'; readonly section: 'courses'; readonly folder: string; readonly files: number }
  );
