/** Takes one line for the log; never anything personal. */
export type Log = (text: string) => void;

export const logAs =
  (tag: string): Log =>
  (text) =>
    console.warn(tag, text);
