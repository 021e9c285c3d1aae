/*
 * Routes requests for /ilias.php with the mail base class to the modules that build the answers.
 * Writing and settings branch off first, by control class; the other accepted requests concern one
 * folder, named by mobj_id or else the inbox. The form of the mailboxes then picks the dispatcher:
 * the table form reads its action from the command, the data form from ilMailFolderGUI_action. An
 * undefined result means that no mail page takes the request.
 */
import { redirect } from '../../html';
import type { Pages, Visit } from '../visit';
import type { Mail, MailFolder } from '../../life/mailboxes';
import { folderAddress, signInOf } from './addresses';
import { changeFolder, tableAction } from './changes';
import { dataPage } from './dataTable';
import { attachments, ownPage, printView } from './reading';
import { settingsPages } from './settings';
import { tablePage } from './table';
import { writingPages } from './writing';

export { mailTabs } from './frame';

const failure = (): Response => new Response('<h1>500</h1>', { status: 500, headers: { 'Content-Type': 'text/html' } });

/**
 * Searches the given folder alone, so the id of a mail that lies elsewhere gives undefined. A
 * missing parameter is null, which equals no id, and gives undefined as well.
 */
function mailOf(
  { world: { mailboxes } }: Visit,
  folder: MailFolder,
  name: string,
  query: URLSearchParams,
): Mail | undefined {
  return mailboxes.in(folder).find(({ id }) => id === query.get(name));
}

function asTable(visit: Visit, folder: MailFolder): Response | Promise<Response> | undefined {
  const mail = mailOf(visit, folder, 'mail_id', visit.url.searchParams);
  switch (visit.command) {
    case '':
    case 'showfolder':
      return tablePage(visit, folder);
    case 'post':
      return changeFolder(visit, folder);
    case 'printmail':
      return printView(mail);
    case 'showmail':
      return ownPage(visit, folder, mail);
    case 'deliverattachments':
      return attachments(visit, folder, mail);
    default:
      return undefined;
  }
}

function asData(visit: Visit, folder: MailFolder): Response {
  const query = visit.url.searchParams;
  if (visit.command === '' && !query.has('mtable_trows')) return dataPage(visit, folder);
  if (visit.command !== 'executetableaction') return failure();
  // The id may come under the plain name or the one with brackets; of several bracketed ids, get
  // takes the first. An unknown id goes on as undefined, for which ownPage, printView and
  // attachments each have their own answer.
  const mail =
    mailOf(visit, folder, 'ilMailFolderGUI_mail_id', query) ??
    mailOf(visit, folder, 'ilMailFolderGUI_mail_id[]', query);
  switch (query.get('ilMailFolderGUI_action')) {
    case 'show':
      return ownPage(visit, folder, mail);
    case 'print':
      return printView(mail);
    case 'download':
      return attachments(visit, folder, mail);
    default:
      // Where tableAction has no answer to give, the folder's page is shown again.
      return tableAction(visit, folder) ?? dataPage(visit, folder);
  }
}

/** The mailbox: folders, reading, and everything that can be done with mails that are there. */
export const mailPages: Pages = (visit) => {
  if (visit.url.pathname !== '/ilias.php' || visit.base !== 'ilmailgui') return undefined;
  if (visit.control === 'ilmailformgui') return writingPages(visit);
  if (visit.control === 'ilmailoptionsgui') return settingsPages(visit);
  if (!['', 'ilmailgui', 'ilmailfoldergui'].includes(visit.control)) return undefined;
  const { mailboxes } = visit.world;
  // From here the platform goes on to the inbox, and only now it has to say that the mail was sent.
  if (visit.url.searchParams.get('type') === 'message_sent') {
    mailboxes.writing.say(signInOf(visit), { kind: 'success', text: 'Die Mail wurde versandt' });
    return redirect(`/${folderAddress(visit, mailboxes.folderOf(visit.person, 'inbox'))}`);
  }
  // The search covers the person's own folders only, so an unknown or missing id ends in the
  // inbox, not in an error.
  const asked = mailboxes.foldersOf(visit.person).find(({ id }) => id === visit.url.searchParams.get('mobj_id'));
  const folder = asked ?? mailboxes.folderOf(visit.person, 'inbox');
  return mailboxes.form === 'table' ? asTable(visit, folder) : asData(visit, folder);
};
