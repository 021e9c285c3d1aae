import type { IliasClient, IliasRequest } from '../client';
import type { Page } from '../page';
import { queryParam } from '../urls';
import type { MailForm, MailFormCommand } from './mailForm';

/** Whether a form is sent to the platform, with the token that shows where it comes from. */
export const isPostable = (
  client: IliasClient,
  { method, actionUrl }: { readonly method: string; readonly actionUrl: string },
): boolean => method === 'post' && client.isEcampusUrl(actionUrl) && Boolean(queryParam(actionUrl, 'rtoken'));

/** What the caller wants to know of the answer's way, and how long it waits for it. */
type Way = Pick<IliasRequest, 'follows' | 'timeoutMs'>;

/** Sends fields as a browser sends a form, and answers with the platform's page. */
export function postForm(
  client: IliasClient,
  url: string,
  fields: readonly (readonly [name: string, value: string])[],
  referer?: string,
  way: Way = {},
): Promise<Page> {
  const body = new URLSearchParams();
  for (const [name, value] of fields) body.append(name, value.replace(/\r\n?|\n/g, '\r\n'));
  return client.requestPage({ ...way, url, body, referer });
}

interface Post {
  /** What a person has changed, by field. */
  readonly changes?: ReadonlyMap<string, string>;
  /** The button that was pressed. */
  readonly command: MailFormCommand;
  readonly referer?: string;
  /** Fields that are not sent. */
  readonly without?: ReadonlySet<string>;
  readonly way?: Way;
}

/** Sends a form that the platform showed, with all its fields, as if its button had been pressed. */
export function postMailForm(
  client: IliasClient,
  form: MailForm,
  { changes = new Map(), command, referer, without = new Set(), way }: Post,
): Promise<Page> {
  const actionUrl = command.actionUrl ?? form.actionUrl;
  const isSafe =
    isPostable(client, { method: form.method, actionUrl }) &&
    queryParam(actionUrl, 'cmd') === 'post' &&
    (command.actionUrl === undefined || queryParam(actionUrl, 'fallbackCmd') === command.command);
  if (!isSafe) throw new Error('Refusing to send: the form does not post to zUdirav with a request token.');
  const fields = form.fields.flatMap(({ name, value, checked }): readonly (readonly [string, string])[] => {
    if (without.has(name) || name.startsWith('cmd[')) return [];
    const changed = changes.get(name);
    if (checked === undefined) return [[name, changed ?? value]];
    return (changed === undefined ? checked : changed === value) ? [[name, value]] : [];
  });
  const pressed = command.name === '' ? [] : [[command.name, command.label] as const];
  return postForm(client, actionUrl, [...fields, ...pressed], referer, way);
}
