import type { IliasClient } from '../client';
import { statusOf } from '../httpStatus';
import type { Page } from '../page';
import { fetchRoutePage } from '../routePages';
import type { RouteName } from '../routes';
import { getInbox } from './listFolder';
import { mailboxOf } from './mailbox';

/** What an address names first where the newer form of the mailbox wants to know the folder. */
function folderPart(client: IliasClient): string {
  const { paging, inboxId } = mailboxOf(client);
  return paging && inboxId !== undefined ? `mobj_id=${inboxId}&` : '';
}

/** Asks with the folder that the mailbox needs; one that fails without it shows which one that is. */
export async function inMailFolder<Result>(
  client: IliasClient,
  ask: (folder: string) => Promise<Result>,
): Promise<Result> {
  const known = folderPart(client);
  try {
    return await ask(known);
  } catch (failure) {
    if (known !== '' || statusOf(failure) !== 500) throw failure;
    await getInbox(client);
    const learned = folderPart(client);
    if (learned === '') throw failure;
    return ask(learned);
  }
}

/** A form of the mailbox, with the address of its page. */
export const fetchMailForm = <Form>(
  client: IliasClient,
  route: RouteName,
  { command, parse }: { readonly command: string; readonly parse: (page: Page, origin: string) => Form | undefined },
): Promise<{ readonly form: Form; readonly address: string } | undefined> =>
  inMailFolder(client, (folder) => {
    const address = (query: string): string => `${client.baseUrl}/ilias.php?${folder}cmd=${command}&${query}`;
    return fetchRoutePage(client, route, {
      address,
      read: (page, query) => {
        const form = parse(page, client.baseUrl);
        return form && { form, address: address(query) };
      },
    });
  });
