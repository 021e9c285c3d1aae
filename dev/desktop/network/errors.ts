const names: Readonly<Record<string, string>> = {
  ECONNREFUSED: 'ERR_CONNECTION_REFUSED',
  ECONNRESET: 'ERR_CONNECTION_RESET',
  ENOTFOUND: 'ERR_NAME_NOT_RESOLVED',
  EAI_AGAIN: 'ERR_NAME_NOT_RESOLVED',
  ETIMEDOUT: 'ERR_TIMED_OUT',
  ENETUNREACH: 'ERR_INTERNET_DISCONNECTED',
  EPROXY: 'ERR_PROXY_CONNECTION_FAILED',
};

/** A failure under the browser's name for it, which is what the app knows. */
export function networkError(error: Error & { readonly code?: string }): Error {
  const name = names[error.code ?? ''];
  return name ? new Error(`net::${name}`, { cause: error }) : error;
}
