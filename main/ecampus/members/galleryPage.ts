import { isTag, type AnyNode, type Element } from 'domhandler';
import { isMailLogin } from '../../../bridge/contacts';
import type { MemberRoster, RosterMember } from '../../../bridge/members';
import { parseMembersRoute } from '../courses/membersRoute';
import { permanentLinkSelector } from '../courses/objectLinks';
import type { Page } from '../page';
import { hasClass, hasControls, isVisible, visibleText, withoutControls } from './visible';

/** Why a page is not the member gallery that was asked for. */
export type GalleryProblem =
  | { readonly kind: 'not-gallery'; readonly advertised: boolean }
  | { readonly kind: 'other-object' | 'unexpected-structure' | 'malformed-card' | 'duplicate-username' };

export const contentArea = (page: Page): AnyNode =>
  page.first('#il_center_col') ?? page.first('#ilContentContainer') ?? page.document;

/** Whether tabs and permanent link speak of no other object. */
export function namesOnly(page: Page, refId: string): boolean {
  const refIds = page.all('#ilTab a[href], #ilSubTab a[href]').map(({ attribs }) => {
    const href = attribs['href'] ?? '';
    return URL.canParse(href, 'https://any.test')
      ? new URL(href, 'https://any.test').searchParams.getAll('ref_id')
      : [];
  });
  const link = page.first(permanentLinkSelector)?.attribs['value'] ?? '';
  const [, target, pathTarget] = /[?&]target=[a-z]+_(\d+)(?=_|&|$)|goto\.php\/[a-z]+\/(\d+)/i.exec(link) ?? [];
  const named = target ?? pathTarget;
  return refIds.every((ids) => ids.length === 0 || ids.at(-1) === refId) && (link === '' || named === refId);
}

const pagingKey = /(?:^|[?&;])(?:page|nav|offset|limit|[^=&;?]*(?:_table_nav|_trows))=/i;

/** Any sign that there are more members than this page shows. */
function hasPaging(page: Page, content: AnyNode): boolean {
  const controls =
    '.il-viewcontrol-pagination, .pagination, .ilTableNav, [class*="pagination"], select[name*="rows"], select[id*="rows"]';
  if (page.all(controls, content).some(isVisible)) return true;
  return page.all('a[href]', content).some((link) => {
    const href = link.attribs['href'] ?? '';
    const query = href.slice(href.indexOf('?') + 1);
    return href.toLowerCase().includes('ilusersgallerygui') && pagingKey.test(query) && isVisible(link);
  });
}

const childrenOf = (element: AnyNode | null): readonly Element[] =>
  element && 'children' in element ? element.children.filter(isTag) : [];

/** The platform's way to say that there is nobody. */
function hasEmptyPanel(page: Page, content: AnyNode): boolean {
  const beside = page.all('#il_right_col, #il_left_col, aside');
  return page.all('.panel > .panel-body', content).some((body) => {
    const hasHeading = childrenOf(body.parent).some(hasClass('panel-heading'));
    const isBeside = beside.some((column) => page.contains(column, body));
    return !hasHeading && !isBeside && isVisible(body) && visibleText(body) !== '';
  });
}

const loginLabels = ['benutzername', 'username', 'anmeldename', 'login'];
const withheldNames = ['nicht freigegeben', 'undisclosed'];

/** The person of a card; nothing when the card does not name exactly one login. */
function memberOf(page: Page, card: Element): RosterMember | undefined {
  const captions = childrenOf(card).filter(hasClass('caption'));
  const [title, ...moreTitles] = captions.filter(hasClass('card-title'));
  if (!hasClass('thumbnail')(card) || !title || moreTitles.length > 0) return undefined;
  const name = withoutControls(visibleText(title));
  const [label, ...moreLabels] = captions
    .filter((caption) => caption !== title)
    .flatMap((caption) => page.all('dt', caption))
    .filter((term) => loginLabels.includes(visibleText(term).replace(/:$/, '').trim().toLocaleLowerCase('de')));
  if (!label || moreLabels.length > 0 || name === '' || name.length > 200) return undefined;

  const siblings = childrenOf(label.parent);
  const value = siblings[siblings.indexOf(label) + 1];
  const isPair = label.parent && isTag(label.parent) && label.parent.name === 'dl' && value?.name === 'dd';
  const username = isPair ? visibleText(value) : '';
  if (username === '' || username.length > 128 || hasControls(username)) return undefined;
  const isWithheld = withheldNames.includes(name.toLocaleLowerCase('de'));
  return {
    key: username,
    displayName: isWithheld ? null : name,
    username,
    privacyRestricted: isWithheld,
    canMail: isMailLogin(username),
  };
}

/** The members that a course or group shows, or why the page cannot be relied on. */
export function parseMemberGallery(page: Page, baseUrl: string, refId: string): MemberRoster | GalleryProblem {
  const advertised = parseMembersRoute(page, baseUrl, refId) !== undefined;
  const tab = page.first('#ilTab #tab_members');
  if (!advertised || !tab || !hasClass('active')(tab)) return { kind: 'not-gallery', advertised };
  if (!namesOnly(page, refId)) return { kind: 'other-object' };

  const content = contentArea(page);
  const decks = page.all('.il-deck', content).filter(isVisible);
  const cards = page.all('.il-card', content).filter(isVisible);
  const complete = !hasPaging(page, content);
  const [deck] = decks;
  if (cards.length === 0) {
    return !deck && hasEmptyPanel(page, content) ? { members: [], complete } : { kind: 'unexpected-structure' };
  }
  if (!deck || decks.length > 1 || !cards.every((card) => page.contains(deck, card))) {
    return { kind: 'unexpected-structure' };
  }
  const members = new Map<string, RosterMember>();
  for (const card of cards) {
    const member = memberOf(page, card);
    if (!member) return { kind: 'malformed-card' };
    const login = member.username.toLowerCase();
    if (members.has(login)) return { kind: 'duplicate-username' };
    members.set(login, member);
  }
  return { members: [...members.values()], complete };
}
