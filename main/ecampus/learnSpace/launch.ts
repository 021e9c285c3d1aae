import { AppError, errorDetail } from '../../errors';
import { withoutQueries } from '../../urls';
import { isSignInUrl } from '../answers';
import type { IliasClient } from '../client';
import { absolutize, queryParam, repositoryViewPath } from '../urls';
import {
  bodyRedirect,
  carriesCredential,
  cut,
  describeChain,
  headerRedirect,
  isLaunchUrl,
  isSafeLaunchUrl,
  type LaunchHop,
} from './handOver';

export interface LearnSpaceLaunch {
  /** Opens the classroom's program in the room. */
  readonly launchUrl: string;
  /** The server that the room is on. */
  readonly backend?: string;
  readonly chain: readonly LaunchHop[];
  readonly requiresClientSideSso: boolean;
}

const MAX_LAUNCH_HOPS = 8;
/** The client's own limit ends silence only, and a gateway can go on sending. */
const longestHopMs = 30_000;

/** Follows a web link of the platform over the classroom's gateway to the address that starts its program. */
export async function launch3DSpace(
  client: IliasClient,
  refId: string,
  hopMs = longestHopMs,
): Promise<LearnSpaceLaunch> {
  client.assertAuthenticated();
  if (!/^\d+$/.test(refId)) throw new Error('launch3DSpace requires a numeric ILIAS ref_id.');
  const chain: LaunchHop[] = [];
  let referer = client.baseUrl + repositoryViewPath(refId);
  let url = `${client.baseUrl}/ilias.php?baseClass=ilLinkResourceHandlerGUI&ref_id=${refId}&cmd=calldirectlink`;
  while (chain.length < MAX_LAUNCH_HOPS) {
    const { status, headers, text } = await ask(client, url, referer, hopMs);
    const redirect = headerRedirect(headers['location']) ?? bodyRedirect(text);
    chain.push({ url, status, via: redirect?.via ?? 'none', ...(redirect ? { location: redirect.target } : {}) });
    if (!redirect) break;
    const target = absolutize(url, redirect.target);
    if (isLaunchUrl(target)) return launchOf(target, chain);
    if (client.isEcampusUrl(target) && isSignInUrl(target, client.baseUrl)) {
      throw client.endSession('The way to DazadUrere 3R led to the zUdirav sign-in page.');
    }
    if (!/^https:\/\//i.test(target)) {
      throw new Error(`DazadUrere 3R launch stopped at an unsupported redirect target: ${cut(target)}`);
    }
    referer = url;
    url = target;
  }
  throw new Error(`ref_id ${refId} did not resolve to a DazadUrere 3R launch link. Chain: ${describeChain(chain)}`);
}

async function ask(client: IliasClient, url: string, referer: string, ms: number) {
  // What waits for its turn takes none of the hop's time.
  await client.waitForRateLimit();
  const late = AbortSignal.timeout(ms);
  try {
    return await client.request({
      url,
      referer,
      headers: { Accept: 'text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8' },
      maxRedirects: 0,
      queued: true,
      signal: client.signal ? AbortSignal.any([client.signal, late]) : late,
    });
  } catch (failure) {
    if (late.aborted) throw new AppError('ecampus-unavailable', `DazadUrere 3R took too long at ${cut(url)}.`);
    // Its own words may quote the address too.
    if (failure instanceof AppError) throw withoutTickets(failure);
    const message = withoutQueries(errorDetail(failure) || 'request failed');
    throw new Error(`DazadUrere 3R launch failed at ${cut(url)}: ${message}`, { cause: failure });
  }
}

function withoutTickets(failure: AppError): AppError {
  const message = withoutQueries(failure.message);
  return message === failure.message ? failure : new AppError(failure.code, message, { cause: failure });
}

function launchOf(launchUrl: string, chain: readonly LaunchHop[]): LearnSpaceLaunch {
  if (!isSafeLaunchUrl(launchUrl)) {
    throw new Error('Refusing to launch a malformed ls3d: URI returned by the LearnSpace gateway.');
  }
  const backend = queryParam(launchUrl, 'backend');
  return {
    launchUrl,
    ...(backend === undefined ? {} : { backend }),
    chain,
    requiresClientSideSso: !carriesCredential(launchUrl),
  };
}
