/*
 * Holds up document requests in the browser and decides for each whether it fails, goes on or is
 * answered from here. A document passes twice: as a request, when the page and the app may refuse
 * it, and as a response, when only its status or error is noted for the page. Requests to the
 * app's own schemes are held up whatever their type and answered by the session's protocol
 * handlers. A paused request waits until it is told how to go on, so each path through the
 * decision sends one command.
 */
import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { browser } from '../chromium/browser';
import type { Protocol } from '../chromium/devtools';
import { reportUnlessClosed } from '../preventable';
import { session as sessions } from '../session';
import { carriedAddresses, carriedInText, hasSchemes, uncarried } from '../session/schemes';
import { requestError, type LoadError } from './loadErrors';
import { targets } from './targets';

type Paused = Protocol.Fetch.requestPausedPayload;

/** A page whose main frame is about to load a document. */
export interface Navigating {
  /** Asks the page and the app. */
  mayLoad(url: string, isRedirect: boolean): Promise<boolean>;
  answered(outcome: { readonly status: number } | LoadError): void;
}

const html = [{ name: 'Content-Type', value: 'text/html; charset=utf-8' }];
const toBase64 = (text: string): string => Buffer.from(text).toString('base64');

/** Stops every document on its way, so that the app can refuse it, and answers for the app's own schemes. */
export class NavigationGate {
  /** By main frame. */
  readonly pages = new Map<string, Navigating>();

  async watch(): Promise<void> {
    // Listens before pausing is switched on, so that no paused request goes unheard and hangs.
    browser.session.on('Fetch.requestPaused', (paused) => {
      this.#decide(paused).catch(reportUnlessClosed);
    });
    const documents = { urlPattern: '*', resourceType: 'Document' } as const;
    // Documents at the request, documents at the response, and anything under a carried address at
    // the request.
    const patterns = [documents, { ...documents, requestStage: 'Response' } as const, { urlPattern: carriedAddresses }];
    await browser.session.send('Fetch.enable', { patterns });
  }

  /**
   * The order matters: an error or status marks the response stage, where nobody is asked again
   * and the request just goes on. At the request stage a refused target is turned away before its
   * page is asked, and only what may load is answered here.
   */
  async #decide(paused: Paused): Promise<void> {
    const { requestId, frameId, request, responseStatusCode, responseErrorReason } = paused;
    // Only main frames are registered, so documents in other frames and requests for pictures or
    // scripts find no page and skip the question.
    const page = paused.resourceType === 'Document' ? this.pages.get(frameId) : undefined;
    if (responseErrorReason) page?.answered(requestError(responseErrorReason));
    else if (responseStatusCode !== undefined) page?.answered({ status: responseStatusCode });
    else if (
      targets.wasRefused(frameId) ||
      (page && !(await page.mayLoad(uncarried(request.url), Boolean(paused.redirectedRequestId))))
    ) {
      await browser.session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      return;
    } else if (await this.#answer(paused)) return;
    await browser.session.send('Fetch.continueRequest', { requestId });
  }

  /** Documents that the browser cannot load by itself. */
  async #answer({ requestId, request }: Paused): Promise<boolean> {
    const url = uncarried(request.url);
    // The address differs only if it was carried, which means it belongs to one of the app's own
    // schemes.
    if (url !== request.url) {
      const body = request.postData === undefined ? {} : { body: request.postData };
      const asked = new Request(url, { method: request.method, headers: request.headers, ...body });
      // A handler that fails counts like one without an answer: the request fails instead of
      // staying paused.
      const answer = await sessions.defaultSession.protocol.answer(asked).catch(() => undefined);
      if (!answer) {
        await browser.session.send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
        return true;
      }
      await browser.session.send('Fetch.fulfillRequest', {
        requestId,
        responseCode: answer.status,
        responseHeaders: [...answer.headers].map(([name, value]) => ({ name, value })),
        body: toBase64(carriedInText(await answer.text())),
      });
      return true;
    }
    // Files matter only once there are schemes, because their markup may name addresses that the
    // browser has to get in carried form. `/app/index.html` and `/app/index.htm` qualify,
    // `/app/main.js` does not.
    if (!hasSchemes() || !url.startsWith('file:') || !/\.html?$/.test(new URL(url).pathname)) return false;
    const written = await readFile(fileURLToPath(url), 'utf8').catch(() => '');
    const readable = carriedInText(written);
    // Without such an address in the text, the browser loads the file itself.
    if (readable === written) return false;
    const body = toBase64(readable);
    // The browser does not read the file in this case, so status and content type have to be given
    // here.
    await browser.session.send('Fetch.fulfillRequest', { requestId, responseCode: 200, responseHeaders: html, body });
    return true;
  }
}

export const navigationGate = new NavigationGate();
