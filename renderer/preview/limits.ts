/** So many elements would keep the window from answering; no text that people wrote has them. */
export const mostNodes = 100_000;
