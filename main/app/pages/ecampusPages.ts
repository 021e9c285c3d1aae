import { parseUrl } from '../../urls';

/** Addresses on the platform that the app itself opens. */
export interface EcampusPages {
  readonly origin: string;
  readonly signIn: string;
  readonly dashboard: string;
}

export const ecampusClientId = 'zuz50';

export const ecampusPages = (origin: string): EcampusPages => ({
  origin,
  signIn: `${origin}/login.php?client_id=${ecampusClientId}`,
  dashboard: `${origin}/ilias.php?baseClass=ilDashboardGUI&cmd=show&cmdClass=ildashboardgui`,
});

export interface EcampusHosts {
  readonly origin: string;
  /** Hosts that the platform's sign-in passes through, with their subdomains. */
  readonly signInHosts: readonly string[];
}

/** Whether a window of the platform shows this address itself. */
export function staysInEcampusWindow(url: string, { origin, signInHosts }: EcampusHosts): boolean {
  const asked = parseUrl(url);
  if (asked?.protocol !== 'https:') return false;
  return (
    asked.origin === origin ||
    signInHosts.some((host) => asked.hostname === host || asked.hostname.endsWith(`.${host}`))
  );
}
