/*
 * Gives Node's tls module functions to read and set the default certificate authorities where the
 * setter is missing, and wraps createSecureContext so that the list takes effect. The list stays
 * undefined until the app sets one.
 */
import { existsSync, readFileSync } from 'node:fs';
import tls from 'node:tls';

type Kind = Parameters<typeof tls.getCACertificates>[0];

const systemFile = (): string => process.env['SSL_CERT_FILE'] ?? '/etc/ssl/certs/ca-certificates.crt';

function systemCertificates(): string[] {
  const text = existsSync(systemFile()) ? readFileSync(systemFile(), 'latin1') : '';
  return text.match(/-----BEGIN CERTIFICATE-----[^]+?-----END CERTIFICATE-----/g) ?? [];
}

/** Electron's Node lets the app read and set whom it trusts; the Node below may be too old for that. */
export function offerCertificates(): void {
  if (Reflect.has(tls, 'setDefaultCACertificates')) return;
  let trusted: string[] | undefined;
  // Taken before the assignment below replaces it, or the wrapper would call itself.
  const createSecureContext = tls.createSecureContext.bind(tls);
  Object.assign(tls, {
    getCACertificates: (kind: Kind = 'default'): string[] =>
      kind === 'system' ? systemCertificates() : (trusted ?? [...tls.rootCertificates]),
    setDefaultCACertificates: (certificates: string[]): void => {
      trusted = [...new Set(certificates)];
    },
    // A ca given by the caller wins over the list.
    createSecureContext: (options: tls.SecureContextOptions = {}): tls.SecureContext =>
      createSecureContext(trusted && !options.ca ? { ...options, ca: trusted } : options),
  });
}
