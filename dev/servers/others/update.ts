import { createPrivateKey, sign } from 'node:crypto';
import { developmentKeys } from '../../build/updateKeys';
import type { Site } from '../sites';

/** Wraps a payload in a signature of its own kind, so that it passes for no other. */
export function signed(format: string, payload: unknown): Response {
  const [{ id, privateKey }] = developmentKeys;
  const key = createPrivateKey({ key: Buffer.from(privateKey, 'base64'), format: 'der', type: 'pkcs8' });
  const bytes = Buffer.from(JSON.stringify(payload));
  const signature = sign(null, Buffer.concat([Buffer.from(`${format}\n`), bytes]), key);
  return Response.json({
    format,
    keyId: id,
    payload: bytes.toString('base64url'),
    signature: signature.toString('base64url'),
  });
}

/** The maker's update server. */
export const update: Site = (request, { updates }) =>
  new URL(request.url).pathname === '/tovilo/version-policy.sig.json'
    ? signed('tovilo-policy-signature/1', { schema: 1, minimumVersion: updates.minimumVersion })
    : new Response('Nothing is here yet.', { status: 404 });
