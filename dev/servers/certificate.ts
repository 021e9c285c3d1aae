import { createHash, X509Certificate } from 'node:crypto';
import { generate } from 'selfsigned';

export interface Certificate {
  readonly key: string;
  readonly certificate: string;
  /** What Chromium's switch names to trust the certificate: the SHA-256 of its public key, in Base64. */
  readonly keyHash: string;
}

/** Makes a certificate for these hosts; it lives as long as the process that asks. */
export async function makeCertificate(hosts: readonly string[]): Promise<Certificate> {
  const { private: key, cert } = await generate([{ name: 'commonName', value: 'Tovilo local servers' }], {
    keyType: 'ec',
    // Whatever the clock says.
    notBeforeDate: new Date('2020-01-01'),
    notAfterDate: new Date('2049-01-01'),
    extensions: [
      { name: 'basicConstraints', cA: true },
      { name: 'subjectAltName', altNames: hosts.map((value) => ({ type: 2, value })) },
    ],
  });
  const publicKey = new X509Certificate(cert).publicKey.export({ type: 'spki', format: 'der' });
  return { key, certificate: cert, keyHash: createHash('sha256').update(publicKey).digest('base64') };
}
