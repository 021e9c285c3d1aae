import type { Element } from 'domhandler';
import { actionOf, methodOf, readMailForm, type MailForm } from '../forms/mailForm';
import type { Page } from '../page';
import { around } from '../pageText';
import { queryParam } from '../urls';
import { findMailTable } from './mailTable';

/** What a folder offers to do with chosen mails, and where to ask for it. */
export interface MailFormTokens {
  readonly folderId: string;
  readonly actionUrl: string;
  readonly method: string;
  readonly commands: readonly string[];
}

export function parseMailFormTokens(page: Page, origin: string): MailFormTokens | undefined {
  const table = findMailTable(page);
  const form = around('form', table);
  const actionUrl = form && actionOf(form, origin);
  if (!form || actionUrl === undefined) return undefined;
  const options = page.all('select[name="selected_cmd"] option', form);
  const commands = new Set(
    options.map(({ attribs }) => attribs['value']?.trim() ?? '').filter((value) => value !== ''),
  );
  const folderId = queryParam(actionUrl, 'mobj_id') ?? /^mail_folder_tbl_(\d+)/.exec(table?.attribs['id'] ?? '')?.[1];
  return { folderId: folderId ?? '', actionUrl, method: methodOf(form), commands: [...commands] };
}

/** Whether somebody has narrowed the folder in a window of the platform: the listing then leaves mails out. */
export function isFiltered(page: Page): boolean {
  const form = around('form', findMailTable(page));
  if (!form) return false;
  const isFilled = ({ attribs }: Element): boolean => (attribs['value'] ?? '').trim() !== '';
  return (
    page.all('input[name="mail_filter"], input[name^="period["]', form).some(isFilled) ||
    page.first('input[name^="mail_filter_only_"][checked]', form) !== undefined
  );
}

/** Whether the newest mails come first, or somebody has sorted the folder otherwise; only the older form tells. */
export function isNewestFirst(page: Page): boolean {
  const table = findMailTable(page);
  return !table || page.first('thead a[href*="_table_nav=send_time:"] .glyphicon-arrow-down', table) !== undefined;
}

/** The platform's question whether exactly these mails may be deleted for good. */
export function parseMailDeleteConfirmation(
  page: Page,
  mailIds: readonly string[],
  origin: string,
): MailForm | undefined {
  const asking = around('form', page.first('[name="cmd[confirmDeleteMails]"]'));
  const form = asking && readMailForm(page, asking, origin);
  const listed = form?.fields.filter(({ name }) => name === 'mail_id[]').map(({ value }) => value) ?? [];
  const isSame = listed.length === mailIds.length && listed.every((id) => mailIds.includes(id));
  return isSame ? form : undefined;
}
