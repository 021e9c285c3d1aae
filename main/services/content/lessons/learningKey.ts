/** What a day of a module is known by: its date, the module's code and the day's number, joined by "|". */
export const learningKey = (date?: string, code?: string, day?: number): string =>
  [date, code?.toUpperCase(), day].map((part) => part ?? '-').join('|');

export const feedKeyOf = (code: string, day: number, date: string): string => learningKey(date, code, day);
