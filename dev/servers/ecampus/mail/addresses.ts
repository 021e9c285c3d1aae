import type { MailFolder } from '../../life/mailboxes';
import { cookieOf } from '../signIn';
import type { Visit } from '../visit';

/** An address of the mailbox's folders. */
export const folderAddress = (
  { world: { controls } }: Visit,
  folder: MailFolder,
  more: Readonly<Record<string, string>> = {},
): string => controls.address(['ilMailGUI', 'ilMailFolderGUI'], { mobj_id: folder.id, ...more });

/** The same for writing. */
export const writingAddress = (
  { world: { controls } }: Visit,
  folder: MailFolder,
  more: Readonly<Record<string, string>>,
): string => controls.address(['ilMailGUI', 'ilMailFormGUI'], { mobj_id: folder.id, ...more });

/** Where a page of the mailbox posts its forms to. */
export const postAddress = (visit: Visit, folder: MailFolder, more: Readonly<Record<string, string>> = {}): string =>
  folderAddress(visit, folder, { cmd: 'post', ...more, rtoken: visit.world.signIns.tokenOf(visit.person) });

/** What tells one sign-in from another. */
export const signInOf = ({ request }: Visit): string => cookieOf(request, 'PHPSESSID') ?? '';
