import type { WebContents } from 'electron';
import { notificationChannels, type NotificationName, type Notifications } from '../../../bridge';

/** Pushes a notification to a page, if it is still there. */
export function sendTo<Name extends NotificationName>(
  page: WebContents | undefined,
  name: Name,
  ...payload: Notifications[Name]
): void {
  if (page && !page.isDestroyed()) page.send(notificationChannels[name], ...payload);
}
