import type { IliasClient } from '../client';
import { queryParam } from '../urls';
import { listFolder } from './listFolder';
import { mailboxOf } from './mailbox';
import { isTableAction } from './tableActions';

interface Wanted {
  /** The action's names; the first that the folder offers is taken. */
  readonly names: readonly string[];
  readonly ids: readonly string[];
  readonly folder: string | undefined;
  /** What the platform calls it. */
  readonly label: string;
}

/** The address that does something with mails, in the newer form of the mailbox. */
export async function tableActionUrl(client: IliasClient, { names, ids, folder, label }: Wanted): Promise<string> {
  const offered = (actions: ReadonlyMap<string, string> | undefined): string | undefined =>
    names.map((name) => actions?.get(name)).find((address) => address !== undefined);
  const { last } = mailboxOf(client);
  const isOfFolder = folder === undefined || last?.listing.folderId === folder;
  const address =
    (isOfFolder ? offered(last?.actions) : undefined) ?? offered((await listFolder(client, folder)).actions);
  if (address === undefined) throw new Error(`zUdirav offers no "${label}" action for this folder.`);
  const isSafe =
    client.isEcampusUrl(address) &&
    queryParam(address, 'cmd') === 'executeTableAction' &&
    names.some((name) => isTableAction(address, name)) &&
    Boolean(queryParam(address, 'rtoken')) &&
    (folder === undefined || queryParam(address, 'mobj_id') === folder);
  if (!isSafe) {
    throw new Error('Refusing to send: the folder table action is not one of this folder with a request token.');
  }
  const url = new URL(address);
  for (const name of ['ilMailFolderGUI_mail_id', 'ilMailFolderGUI_mail_id[]']) url.searchParams.delete(name);
  for (const id of ids) url.searchParams.append('ilMailFolderGUI_mail_id[]', id);
  return url.href;
}
