import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import type { MicrosoftAccount } from '../life/microsoftAccounts';
import type { OutlookAddress, OutlookFile, OutlookFolder, OutlookMail } from '../life/outlookMailboxes';
import type { Site } from '../sites';
import type { World } from '../world';

type Fields = Readonly<Record<string, unknown>>;

export const graphError = (
  status: number,
  code: string,
  message = '',
  headers: Readonly<Record<string, string>> = {},
): Response =>
  Response.json(
    { error: { code, message, innerError: { date: new Date().toISOString(), 'request-id': randomUUID() } } },
    { status, headers },
  );

const gone = (): Response =>
  graphError(404, 'ErrorItemNotFound', 'The specified object was not found in the store., The process failed.');
const unfit = (message: string): Response => graphError(400, 'RequestBodyRead', message);

const asked = (url: URL): readonly string[] | undefined => url.searchParams.get('$select')?.split(',');

/** Only what was selected, beside the id. */
function selected(fields: Fields, names: readonly string[] | undefined): Fields {
  if (!names) return fields;
  return Object.fromEntries(
    Object.entries(fields).filter(([name]) => name.startsWith('@odata') || name === 'id' || names.includes(name)),
  );
}

const person = (address: OutlookAddress): Fields => ({ emailAddress: address });

/** Bodies always come as whole documents, however they were written. */
const documentOf = (html: string): string =>
  `<html><head>\r\n<meta http-equiv="Content-Type" content="text/html; charset=utf-8"></head><body>${html}</body></html>`;

const wordsOf = (html: string): string =>
  html
    .replace(/<\/(?:p|div|tr|li)>|<br>/g, '\r\n')
    .replace(/<[^<>]*>/g, ' ')
    .replaceAll('&nbsp;', ' ')
    .replace(/^[^\S\n]+/gm, '');

/** What a body holds between its tags; scripts are taken out. */
const insideOf = (html: string): string =>
  html
    .replace(/^[^]*<body[^<>]*>/i, '')
    .replace(/<\/body>[^]*$/i, '')
    .replace(/<script[^]*?<\/script>/gi, '');

const immutable = (request: Request): boolean => /IdType\s*=\s*"ImmutableId"/.test(request.headers.get('Prefer') ?? '');
const wantsText = (request: Request): boolean =>
  /outlook\.body-content-type\s*=\s*"text"/.test(request.headers.get('Prefer') ?? '');

const idOf = (mail: OutlookMail, request: Request): string =>
  immutable(request) ? `AAkALgAAmail-${mail.number}_A=` : `AAMkAGplace-${mail.place}_A=`;

function mailFields(mail: OutlookMail, request: Request): Fields {
  const words = wordsOf(mail.html);
  return {
    '@odata.etag': `W/"CQAAABYAAAB${mail.number}v${mail.version}"`,
    id: idOf(mail, request),
    createdDateTime: mail.at.toISOString(),
    receivedDateTime: mail.at.toISOString(),
    changeKey: `CQAAABYAAAB${mail.number}v${mail.version}`,
    hasAttachments: mail.files.some(({ inline }) => !inline),
    subject: mail.subject,
    bodyPreview: words.replace(/\s+/g, ' ').trim().slice(0, 255),
    parentFolderId: mail.folder,
    isRead: mail.read,
    isDraft: mail.draft,
    body: wantsText(request)
      ? { contentType: 'text', content: words }
      : { contentType: 'html', content: documentOf(mail.html) },
    ...(mail.from ? { from: person(mail.from), sender: person(mail.from) } : {}),
    toRecipients: mail.to.map(person),
    ccRecipients: mail.cc.map(person),
    bccRecipients: mail.bcc.map(person),
    replyTo: [],
  };
}

function fileFields({ id, name, type, data, inline }: OutlookFile, withBytes: boolean): Fields {
  return {
    '@odata.type': '#microsoft.graph.fileAttachment',
    id,
    name,
    contentType: type,
    // More than the file itself.
    size: data.length + 217,
    isInline: inline,
    ...(withBytes ? { contentBytes: Buffer.from(data).toString('base64') } : {}),
  };
}

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

function recipients(value: unknown): readonly OutlookAddress[] {
  return (Array.isArray(value) ? value : []).map((entry: unknown) => {
    const given = isRecord(entry) && isRecord(entry['emailAddress']) ? entry['emailAddress'] : {};
    const [name, address] = [given['name'], given['address']].map((text) => (typeof text === 'string' ? text : ''));
    return { name: name || (address ?? ''), address: address ?? '' };
  });
}

/** What a draft's body changes in it. */
function draftChanges(body: Fields): Partial<OutlookMail> {
  const text = isRecord(body['body']) ? body['body'] : undefined;
  return {
    ...('subject' in body ? { subject: String(body['subject']) } : {}),
    ...(text ? { html: insideOf(String(text['content'])) } : {}),
    ...('toRecipients' in body ? { to: recipients(body['toRecipients']) } : {}),
    ...('ccRecipients' in body ? { cc: recipients(body['ccRecipients']) } : {}),
    ...('bccRecipients' in body ? { bcc: recipients(body['bccRecipients']) } : {}),
  };
}

/** One request of one account. */
class Mailbox {
  constructor(
    readonly request: Request,
    readonly url: URL,
    readonly account: MicrosoftAccount,
    readonly world: World,
  ) {}

  get #all() {
    return this.world.outlook.mailboxes;
  }

  async answer(path: string): Promise<Response> {
    const { method } = this.request;
    if (method === 'GET' && path === '') return this.#me();
    if (!this.account.hasMailbox)
      return graphError(404, 'MailboxNotEnabledForRESTAPI', 'The mailbox is either inactive or soft-deleted.');
    const [first = '', id = '', then = '', file = '', more] = path.split('/').map(decodeURIComponent);
    if (more !== undefined) return graphError(400, 'BadRequest', 'Resource not found for the segment.');
    if (first === 'mailFolders') return method === 'GET' ? this.#folders(id, then) : unfit('Not supported.');
    if (first !== 'messages') return graphError(400, 'BadRequest', 'Resource not found for the segment.');
    if (id === '') return method === 'POST' ? this.#create() : unfit('Not supported.');
    const mail = this.#all.mails.find((one) => one.owner === this.account.id && idOf(one, this.request) === id);
    if (!mail) return gone();
    return then === 'attachments' ? this.#files(mail, file) : this.#mail(mail, then);
  }

  #me(): Response {
    const { id, address, name, hasMailbox } = this.account;
    return Response.json(selected({ id, displayName: name, mail: hasMailbox ? address : null }, asked(this.url)));
  }

  #folders(id: string, then: string): Response {
    const fields = (folder: OutlookFolder): Fields => {
      const mails = this.#all.in(this.account, folder.id);
      const all = {
        id: folder.id,
        displayName: folder.name,
        unreadItemCount: mails.filter(({ read }) => !read).length,
        totalItemCount: mails.length,
        childFolderCount: 0,
      };
      return selected(all, asked(this.url));
    };
    if (id === '') {
      const top = Number(this.url.searchParams.get('$top') ?? 10);
      return Response.json({ value: this.#all.foldersOf(this.account).slice(0, top).map(fields) });
    }
    const folder = this.#all.folderOf(this.account, id);
    if (!folder) return gone();
    return then === 'messages' ? this.#list(folder) : Response.json(fields(folder));
  }

  #list(folder: OutlookFolder): Response {
    const { searchParams } = this.url;
    const top = Number(searchParams.get('$top') ?? 10);
    const skip = Number(searchParams.get('$skip') ?? 0);
    const mails = this.#all.in(this.account, folder.id);
    const value = mails
      .slice(skip, skip + top)
      .map((mail) => selected(mailFields(mail, this.request), asked(this.url)));
    const next = new URL(this.url);
    next.searchParams.set('$skip', String(skip + top));
    return Response.json({ value, ...(skip + top < mails.length ? { '@odata.nextLink': next.href } : {}) });
  }

  async #body(): Promise<Fields> {
    const text = await this.request.text();
    const body: unknown = text === '' ? {} : JSON.parse(text);
    return isRecord(body) ? body : {};
  }

  #whole(mail: OutlookMail, status = 200): Response {
    return Response.json(mailFields(mail, this.request), { status });
  }

  async #create(): Promise<Response> {
    const changes = draftChanges(await this.#body());
    const from = { name: this.account.name, address: this.account.address };
    const mail = { subject: '', html: '', from, ...changes, read: true, draft: true };
    return this.#whole(this.#all.put(this.account, 'drafts', mail), 201);
  }

  async #mail(mail: OutlookMail, then: string): Promise<Response> {
    const { method } = this.request;
    if (method === 'GET' && then === '')
      return Response.json(selected(mailFields(mail, this.request), asked(this.url)));
    if (method === 'DELETE' && then === '') {
      this.#all.move(mail, this.#all.folderOf(this.account, 'deleteditems')?.id ?? '');
      return new Response(null, { status: 204 });
    }
    const body = await this.#body();
    if (method === 'PATCH' && then === '') {
      const changes = draftChanges(body);
      if (!mail.draft && Object.keys(changes).length > 0)
        return graphError(400, 'ErrorInvalidPropertySet', 'The property cannot be changed.');
      this.#all.change(mail, { ...changes, ...(typeof body['isRead'] === 'boolean' ? { read: body['isRead'] } : {}) });
      return this.#whole(mail);
    }
    if (method !== 'POST') return unfit('Not supported.');
    switch (then) {
      case 'createReply':
      case 'createReplyAll':
      case 'createForward':
        return this.#whole(this.#answerTo(mail, then), 201);
      case 'move': {
        const folder = this.#all.folderOf(this.account, String(body['destinationId']));
        if (!folder) return gone();
        this.#all.move(mail, folder.id);
        return this.#whole(mail, 201);
      }
      case 'permanentDelete':
        this.#all.remove(mail);
        return new Response(null, { status: 204 });
      case 'send':
        if (!mail.draft) return gone();
        if (mail.to.length + mail.cc.length + mail.bcc.length === 0)
          return graphError(400, 'ErrorInvalidRecipients', 'At least one recipient is not valid.');
        this.#all.send(this.account, mail);
        return new Response(null, { status: 202 });
      default:
        return graphError(400, 'BadRequest', 'Resource not found for the segment.');
    }
  }

  #answerTo(mail: OutlookMail, kind: string): OutlookMail {
    const own = { name: this.account.name, address: this.account.address };
    const sender = mail.from ? [mail.from] : [];
    const forward = kind === 'createForward';
    const heading = `<hr tabindex="-1"><div id="divRplyFwdMsg"><b>Von:</b> ${mail.from?.name ?? ''}<br><b>Betreff:</b> ${mail.subject ?? ''}</div>`;
    return this.#all.put(this.account, 'drafts', {
      from: own,
      to: forward ? [] : kind === 'createReplyAll' ? [...sender, ...mail.to] : sender,
      cc: kind === 'createReplyAll' ? mail.cc : [],
      subject: `${forward ? 'WG' : 'AW'}: ${mail.subject ?? ''}`,
      html: `<div><br></div>${heading}<div>${mail.html}</div>`,
      read: true,
      draft: true,
      // The text's own pictures come along with every answer.
      files: mail.files.filter(({ inline }) => inline || forward),
    });
  }

  async #files(mail: OutlookMail, id: string): Promise<Response> {
    const { method } = this.request;
    if (method === 'POST' && id === '') {
      const body = await this.#body();
      const data = Buffer.from(String(body['contentBytes']), 'base64');
      if (data.length >= 3 * 1024 * 1024) return graphError(413, 'RequestEntityTooLarge');
      const file = this.#all.file({ name: String(body['name']), type: null, data, inline: false });
      this.#all.change(mail, { files: [...mail.files, file] });
      return Response.json(fileFields(file, true), { status: 201 });
    }
    if (method === 'GET' && id === '') {
      const names = asked(this.url);
      return Response.json({ value: mail.files.map((file) => selected(fileFields(file, !names), names)) });
    }
    const file = mail.files.find((one) => one.id === id);
    if (!file) return gone();
    if (method === 'GET') return Response.json(fileFields(file, true));
    if (method !== 'DELETE') return unfit('Not supported.');
    this.#all.change(mail, { files: mail.files.filter((one) => one !== file) });
    return new Response(null, { status: 204 });
  }
}

const mostAtOnce = 4;

/** Microsoft Graph, as far as mail goes. */
export const graph: Site = async (request, world) => {
  const url = new URL(request.url);
  const account = world.outlook.accounts.accountOf(
    /^Bearer (.+)$/.exec(request.headers.get('Authorization') ?? '')?.[1],
  );
  if (!account) {
    const challenge = { 'WWW-Authenticate': 'Bearer realm="", error="invalid_token"' };
    return graphError(
      401,
      'InvalidAuthenticationToken',
      'Lifetime validation failed, the token is expired.',
      challenge,
    );
  }
  const { mailboxes } = world.outlook;
  if (mailboxes.running >= mostAtOnce)
    return graphError(429, 'ApplicationThrottled', 'Over its MailboxConcurrency limit.', { 'Retry-After': '1' });
  mailboxes.running++;
  try {
    // Else no two requests would ever be here at once.
    await wait(2);
    const own = [`/v1.0/me/`, `/v1.0/users/${account.id}/`].find((start) => url.pathname.startsWith(start));
    if (!own) return graphError(403, 'ErrorAccessDenied', 'Access is denied. Check credentials and try again.');
    const path = url.pathname.slice(own.length);
    if (path.endsWith('/permanentDelete') && own === '/v1.0/me/') return unfit('Only for users.');
    return await new Mailbox(request, url, account, world).answer(path);
  } finally {
    mailboxes.running--;
  }
};
