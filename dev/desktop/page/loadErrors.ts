/*
 * Translates the browser's two ways of naming a failed load into one pair of name and number. A
 * reason such as `ConnectionRefused` is first spelled as `ERR_CONNECTION_REFUSED` and then looked
 * up like any error text, which gives -102.
 */
import type { Protocol } from '../chromium/devtools';

/** What the browser calls a load that failed. */
export interface LoadError {
  readonly code: number;
  readonly name: string;
}

const codes: Readonly<Record<string, number>> = {
  ERR_FAILED: -2,
  ERR_ABORTED: -3,
  ERR_FILE_NOT_FOUND: -6,
  ERR_TIMED_OUT: -7,
  ERR_ACCESS_DENIED: -10,
  ERR_BLOCKED_BY_CLIENT: -20,
  ERR_BLOCKED_BY_RESPONSE: -27,
  ERR_CONNECTION_CLOSED: -100,
  ERR_CONNECTION_RESET: -101,
  ERR_CONNECTION_REFUSED: -102,
  ERR_CONNECTION_ABORTED: -103,
  ERR_CONNECTION_FAILED: -104,
  ERR_NAME_NOT_RESOLVED: -105,
  ERR_INTERNET_DISCONNECTED: -106,
  ERR_ADDRESS_UNREACHABLE: -109,
  ERR_TUNNEL_CONNECTION_FAILED: -111,
  ERR_PROXY_CONNECTION_FAILED: -130,
  ERR_CERT_AUTHORITY_INVALID: -202,
  ERR_UNKNOWN_URL_SCHEME: -302,
  ERR_EMPTY_RESPONSE: -324,
};

/**
 * `net::ERR_ABORTED` gives the name `ERR_ABORTED` and -3. A name that the table lacks is kept,
 * with the number of `ERR_FAILED`, -2.
 */
export function loadError(text: string): LoadError {
  const name = text.replace('net::', '');
  return { name, code: codes[name] ?? -2 };
}

/** `ConnectionRefused`, as the browser tells of a request that failed on the way. */
export const requestError = (reason: Protocol.Network.ErrorReason): LoadError =>
  loadError(`ERR${reason.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase()}`);
