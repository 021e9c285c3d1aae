import { createPrivateKey } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import { signedDocument, type SignatureFormat } from '../../build/signatures';
import { developmentKeys } from '../../build/updateKeys';
import type { Updates } from '../life/updates';
import type { Site } from '../sites';

const [maker, spare] = developmentKeys;

function signed(format: SignatureFormat, payload: unknown, { privateKey } = maker): Response {
  const key = createPrivateKey({ key: Buffer.from(privateKey, 'base64'), format: 'der', type: 'pkcs8' });
  return Response.json(signedDocument(format, payload, { id: maker.id, privateKey: key }));
}

function feed({ installer: { data, file, sha512 }, newest }: Updates): string {
  return `version: ${newest}
files:
  - url: ${file}
    sha512: ${sha512}
    size: ${data.length}
path: ${file}
sha512: ${sha512}
releaseDate: '2026-12-01T08:00:00.000Z'
`;
}

const dropBytes = 16;
const dropMs = 50;
const pieceBytes = 64 * 1024;

/** The installer on its way, which may slow down. */
function download(updates: Updates): ReadableStream<Uint8Array> {
  const { data } = updates.installer;
  let at = 0;
  return new ReadableStream({
    async pull(stream) {
      const slow = updates.slowFrom !== undefined && at >= updates.slowFrom * data.length;
      if (slow) await wait(dropMs);
      const next = at + (slow ? dropBytes : pieceBytes);
      stream.enqueue(data.subarray(at, next));
      at = next;
      if (at >= data.length) stream.close();
    },
  });
}

function signature({ installer: { data, file, sha512 }, newest, signature: kind }: Updates): Response {
  const payload = {
    app: 'de.tovilo.desktop',
    version: kind === 'other version' ? '2.0.0' : newest,
    file,
    size: data.length + (kind === 'other size' ? 1 : 0),
    sha512,
  };
  return signed('tovilo-update-signature/1', payload, kind === 'forged' ? spare : maker);
}

const downloadPage = ({ installer: { file }, newest }: Updates): string => `<!doctype html>
<html lang="de">
<meta charset="utf-8">
<title>Tovilo herunterladen</title>
<h1>Tovilo ${newest}</h1>
<p><a href="${file}">Für Windows herunterladen</a></p>
</html>
`;

/** The maker's update server. */
export const update: Site = (request, { updates }) => {
  const { file, data } = updates.installer;
  switch (new URL(request.url).pathname) {
    case '/tovilo/version-policy.sig.json':
      return signed('tovilo-policy-signature/1', { schema: 1, minimumVersion: updates.minimumVersion });
    // Each system asks for its own.
    case '/tovilo/latest.yml':
    case '/tovilo/latest-linux.yml':
      return new Response(feed(updates), { headers: { 'Content-Type': 'text/yaml' } });
    case `/tovilo/${file}`:
      return new Response(download(updates), {
        headers: { 'Content-Type': 'application/octet-stream', 'Content-Length': String(data.length) },
      });
    case `/tovilo/${file}.sig`:
      if (updates.signature !== 'missing') return signature(updates);
      break;
    case '/tovilo/':
      return new Response(downloadPage(updates), { headers: { 'Content-Type': 'text/html; charset=utf-8' } });
  }
  return new Response('Not Found', { status: 404 });
};
