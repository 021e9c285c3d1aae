export const parseUrl = (text: string): URL | undefined => (URL.canParse(text) ? new URL(text) : undefined);

/** Whether an address lies on this server: scheme, host and port. */
export const isOn = (origin: string, url: string): boolean => parseUrl(url)?.origin === origin;

/** The addresses in a text, without what may hold names, or tickets for somebody's account. */
export const withoutQueries = (text: string): string =>
  text.replace(/[?#](?<=\b[a-z][a-z\d+.-]*:[^\s"'<>?#]*.)[^\s"'<>]*/gi, '');
