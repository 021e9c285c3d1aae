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
