export const parseUrl = (text: string): URL | undefined => (URL.canParse(text) ? new URL(text) : undefined);

/** Whether an address lies on this server: scheme, host and port. */
export const isOn = (origin: string, url: string): boolean => parseUrl(url)?.origin === origin;
