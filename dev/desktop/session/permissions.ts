import type { PermissionCheckHandlerHandlerDetails, Session as Official, WebContents } from 'electron';
import { browser } from '../chromium/browser';

type RequestHandler = NonNullable<Parameters<Official['setPermissionRequestHandler']>[0]>;
type CheckHandler = NonNullable<Parameters<Official['setPermissionCheckHandler']>[0]>;
type Permission = Parameters<RequestHandler>[1];

const asked: readonly (readonly [permission: Permission, browserName: string, option?: object])[] = [
  ['clipboard-read', 'clipboard-read'],
  ['clipboard-sanitized-write', 'clipboard-write', { allowWithoutSanitization: false }],
  ['geolocation', 'geolocation'],
  ['media', 'camera'],
  ['media', 'microphone'],
  ['notifications', 'notifications'],
];

/** What a page does without asking once a check has said yes; for everything else, the clipboard too, it asks each time. */
const checkSuffices: ReadonlySet<Permission> = new Set(['notifications']);

/** The app's rules for what pages of a session may do. */
export class Permissions {
  request: RequestHandler | null = null;
  check: CheckHandler | null = null;

  /** As in Electron, everything is granted that no rule denies, and a check without a rule says yes. */
  allows(contents: WebContents, permission: Permission, url: string, isMainFrame: boolean): boolean {
    const { origin } = new URL(url);
    const details: PermissionCheckHandlerHandlerDetails = { isMainFrame, requestingUrl: url };
    if (checkSuffices.has(permission) && (this.check?.(contents, permission, origin, details) ?? true)) return true;
    let granted = true;
    this.request?.(contents, permission, (answer) => (granted = answer), { isMainFrame, requestingUrl: url });
    return granted;
  }

  /** The browser wants to know before a page loads what it may do, so the rules are asked then. */
  async settle(contents: WebContents, url: string, browserContextId: string | undefined): Promise<void> {
    const { protocol, origin } = new URL(url);
    const where = {
      origin: protocol === 'file:' ? 'file:///' : origin,
      ...(browserContextId ? { browserContextId } : {}),
    };
    await Promise.all(
      asked.map(([permission, name, option]) =>
        browser.session.send('Browser.setPermission', {
          ...where,
          permission: { name, ...option },
          setting: this.allows(contents, permission, url, true) ? 'granted' : 'denied',
        }),
      ),
    );
  }
}
