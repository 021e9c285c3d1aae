import type { Protocol as Official } from 'electron';
import { app } from '../app/app';
import type { PartOf } from '../partOf';

type Handler = Parameters<Official['handle']>[1];

// The browser opens only schemes that it knows, so name://host/path travels as https://host.name.scheme.invalid/path.
const carrier = 'scheme.invalid';
const schemes = new Set<string>();

/** The address under which the browser knows an address of the app's own scheme. */
export function carried(url: string): string {
  const [, scheme = '', host = '', rest = ''] = /^([a-z][\w+.-]*):\/\/([^/?#]*)(.*)$/i.exec(url) ?? [];
  return schemes.has(scheme) ? `https://${host}.${scheme}.${carrier}${rest || '/'}` : url;
}

/** The address as the app knows it. */
export function uncarried(url: string): string {
  return url.replace(/^https:\/\/([^/]*)\.([^./]+)\.scheme\.invalid/, '$2://$1');
}

/** A document whose frames and links lead to the app's own schemes, in a form that the browser understands. */
export const carriedInText = (html: string): string =>
  html.replace(
    /(\b(?:src|href)=["']?)([a-z][\w+.-]*:\/\/[^\s"'>]*)/gi,
    (_all, name: string, url: string) => name + carried(url),
  );

export const hasSchemes = (): boolean => schemes.size > 0;
export const carriedAddresses = `https://*.${carrier}/*`;

/** The app's own schemes, for the documents of a session. */
export class Protocol implements PartOf<Official> {
  readonly #handlers = new Map<string, Handler>();

  handle(scheme: string, handler: Handler): void {
    schemes.add(scheme);
    this.#handlers.set(scheme, handler);
  }

  unhandle(scheme: string): void {
    this.#handlers.delete(scheme);
  }

  isProtocolHandled(scheme: string): boolean {
    return this.#handlers.has(scheme);
  }

  async answer(request: Request): Promise<Response | undefined> {
    return this.#handlers.get(new URL(request.url).protocol.slice(0, -1))?.(request);
  }
}

export const registerSchemesAsPrivileged: Official['registerSchemesAsPrivileged'] = (custom) => {
  if (app.isReady()) throw new Error('protocol.registerSchemesAsPrivileged should be called before app is ready');
  for (const { scheme } of custom) schemes.add(scheme);
};
