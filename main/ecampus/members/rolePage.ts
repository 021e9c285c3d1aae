import { isTag, type Element } from 'domhandler';
import { commandPage } from '../courses/membersRoute';
import type { Page } from '../page';
import { namesOnly } from './galleryPage';
import { roleMailboxOf } from './roleMailbox';
import { closest, hasClass, isInTemplate, isVisible, rawVisibleText, visibleText, withoutControls } from './visible';

/** A role that the platform itself offered as a recipient. */
export interface MailRole {
  readonly label: string;
  readonly address: string;
}

export interface RoleList {
  /** In the page's order. */
  readonly roles: readonly MailRole[];
  /** The page's other roles, whose label or address is in doubt. */
  readonly withheld: number;
}

export type RolePageProblem = 'not-role-page' | 'other-object' | 'unexpected-structure' | 'no-role-mode';

const advertisedRoles = new WeakSet<object>();

/** Only this file makes roles: an address from anywhere else is never taken for one. */
function advertised(label: string, address: string): MailRole {
  const role = Object.freeze({ label, address });
  advertisedRoles.add(role);
  return role;
}

export const isAdvertisedMailRole = (value: unknown): value is MailRole =>
  typeof value === 'object' && value !== null && advertisedRoles.has(value);

const mailToMembers = 'ilmailmembersearchgui';

function mailMembersUrl(link: string | undefined, baseUrl: string, refId: string): URL | undefined {
  const url = commandPage(link, baseUrl, refId, mailToMembers);
  return url && ![...url.searchParams.keys()].some((key) => key.includes('[')) ? url : undefined;
}

/** An address that only shows "Mail an Mitglieder" of this very object. */
export function memberMailUrlOf(link: string | undefined, baseUrl: string, refId: string): string | undefined {
  const url = mailMembersUrl(link, baseUrl, refId);
  const commands = url?.searchParams.getAll('cmd') ?? [];
  const doesMore = ['rtoken', 'fallbackCmd', 'returned_from_mail'].some((key) => url?.searchParams.has(key));
  const shows = commands.length === 0 || (commands.length === 1 && commands[0] === 'showSearchForm');
  return url && shows && !doesMore ? url.href : undefined;
}

/** Beside a second button, the platform writes its links as buttons with a script. */
const addressOf = ({ attribs }: Element): string | undefined =>
  attribs['href'] ?? /^\s*(?:window\.)?location\.href\s*=\s*'([^']*)'\s*;?\s*$/.exec(attribs['onclick'] ?? '')?.[1];

/** The way from a member gallery to the page that offers the course's roles. */
export function parseMemberMailRoute(page: Page, baseUrl: string, refId: string): string | undefined {
  const places = ['.ilToolbar', '.ilToolbarContainer .c-toolbar'];
  const selector = places.flatMap((place) => [`${place} a[href]`, `${place} button[onclick]`]).join(', ');
  const found = page
    .all(selector)
    .filter(isVisible)
    .flatMap((link) => memberMailUrlOf(addressOf(link), baseUrl, refId) ?? []);
  const [route, ...others] = new Set(found);
  return others.length === 0 ? route : undefined;
}

function isRoleFormAction(action: string, baseUrl: string, refId: string): boolean {
  const query = mailMembersUrl(action, baseUrl, refId)?.searchParams;
  const is = (key: string, value: string): boolean => query?.getAll(key).join('\n') === value;
  return is('cmd', 'post') && is('fallbackCmd', 'nextMailForm');
}

/** A role on the page; nothing in place of what is in doubt. */
type Candidate = MailRole | undefined;

const isCheckbox = ({ attribs }: Element): boolean => attribs['type']?.toLowerCase() === 'checkbox';
const childrenOf = (element: Element): readonly Element[] => element.children.filter(isTag);
const isLabelNoise = (element: Element): boolean =>
  ['ilAccHidden', 'ilAccHeadingHidden', 'asterisk'].some((name) => hasClass(name)(element));

function candidateOf(label: string, boxes: readonly Element[], addresses: readonly Element[]): Candidate {
  const [box, ...moreBoxes] = boxes;
  const [shown, ...moreAddresses] = addresses;
  const isOne = box && shown && moreBoxes.length === 0 && moreAddresses.length === 0;
  if (!isOne || !isCheckbox(box) || box.attribs['disabled'] !== undefined) return undefined;
  // The page does not escape addresses: what a browser took for an element was a part of one.
  if (childrenOf(shown).length > 0 || label === '' || label.length > 200) return undefined;
  const address = roleMailboxOf(rawVisibleText(shown));
  return address === undefined ? undefined : { label, address };
}

/** What names two roles alike, or leads to two of them, leaves in doubt which one is meant. */
function offered(candidates: readonly Candidate[]): RoleList {
  const count = (key: (role: MailRole) => string): ReadonlyMap<string, number> => {
    const counts = new Map<string, number>();
    for (const role of candidates) if (role) counts.set(key(role), (counts.get(key(role)) ?? 0) + 1);
    return counts;
  };
  const labelKey = ({ label }: MailRole): string => label.toLocaleLowerCase('de');
  const addressKey = ({ address }: MailRole): string => address.toLowerCase();
  const [labels, addresses] = [count(labelKey), count(addressKey)];
  const roles = candidates.flatMap((role) =>
    role && labels.get(labelKey(role)) === 1 && addresses.get(addressKey(role)) === 1
      ? [advertised(role.label, role.address)]
      : [],
  );
  return { roles, withheld: candidates.length - roles.length };
}

const component =
  (name: string) =>
  (element: Element): boolean =>
    element.name === 'fieldset' && element.attribs['data-il-ui-component'] === name;

/** The platform's newer form controls. */
function rolesOfGroup(page: Page, radios: readonly Element[]): RoleList | RolePageProblem {
  const [radio, ...others] = radios;
  const group = radio && closest(radio, component('group-field-input'));
  const isNested = group?.parent && isTag(group.parent) && closest(group.parent, component('group-field-input'));
  if (!group || isNested || others.length > 0) return 'unexpected-structure';
  const fields = page.all('fieldset', group).filter(component('checkbox-field-input'));
  return offered(
    fields.map((field) => {
      const labels = childrenOf(field).filter(({ name }) => name === 'label');
      const label = withoutControls(labels.map((one) => visibleText(one)).join(' '));
      const boxes = page.all('input', field).filter(isCheckbox);
      return candidateOf(label, boxes, childrenOf(field).filter(hasClass('c-input__help-byline')));
    }),
  );
}

function rolesOfSubForm(page: Page, form: Element, inputs: readonly Element[]): RoleList | RolePageProblem {
  if (inputs.some((input) => isVisible(input) && !page.contains(form, input))) return 'unexpected-structure';
  const visible = (selector: string): readonly Element[] => page.all(selector, form).filter(isVisible);
  const [radio, ...others] = visible('input[name="mail_member_type"][value="mail_member_roles"]');
  if (!radio) return 'no-role-mode';
  const goesOn = visible('[name="cmd[nextMailForm]"]').some(
    ({ name, attribs }) => name === 'button' || attribs['type']?.toLowerCase() === 'submit',
  );
  if (others.length > 0 || !goesOn) return 'unexpected-structure';

  const boxes = visible('input[name="roles[]"]');
  if (boxes.length === 0) return { roles: [], withheld: 0 };
  const choice = closest(radio, hasClass('radio'));
  const siblings = choice?.parent && isTag(choice.parent) ? childrenOf(choice.parent) : [];
  const subForm = choice && siblings[siblings.indexOf(choice) + 1];
  const groups = boxes.map((box) => closest(box, hasClass('form-group')));
  const areSound = groups.every(
    (group, at) =>
      group && subForm && group !== subForm && page.contains(subForm, group) && groups.indexOf(group) === at,
  );
  if (!subForm || !hasClass('ilSubForm')(subForm) || !areSound || !boxes.every(isCheckbox)) {
    return 'unexpected-structure';
  }
  return offered(
    groups.map((group, at) => {
      if (!group) return undefined;
      const [label, ...moreLabels] = childrenOf(group).filter(({ name }) => name === 'label');
      const text = label && moreLabels.length === 0 ? withoutControls(visibleText(label, isLabelNoise)) : '';
      const addresses = page
        .all('.help-block', group)
        .filter(
          (help) => isVisible(help) && !hasClass('alert')(help) && closest(help, hasClass('form-group')) === group,
        );
      return candidateOf(text, boxes.slice(at, at + 1), addresses);
    }),
  );
}

/** The roles that "Mail an Mitglieder" offers, or why the page cannot be relied on. */
export function parseCourseMailRoles(page: Page, baseUrl: string, refId: string): RoleList | RolePageProblem {
  const inputs = page
    .all('input[name="mail_member_type"], input[name="roles[]"]')
    .filter((input) => !isInTemplate(input));
  const forms = page
    .all('form')
    .filter(isVisible)
    .filter(
      (form) =>
        inputs.some((input) => page.contains(form, input)) ||
        (form.attribs['action'] ?? '').toLowerCase().includes(mailToMembers),
    );
  const [form, ...others] = forms;
  if (!form) return 'not-role-page';
  if (others.length > 0) return 'unexpected-structure';

  const action = form.attribs['action'] ?? '';
  const asked = URL.canParse(action, baseUrl)
    ? new URL(action, baseUrl).searchParams.getAll('ref_id').at(-1)
    : undefined;
  if ((asked !== undefined && asked !== refId) || !namesOnly(page, refId)) return 'other-object';
  if (!isRoleFormAction(action, baseUrl, refId)) return 'not-role-page';

  const newer = page.all('input[type="radio"][value="mail_member_roles"]', form).filter(isVisible);
  const isNewer = newer.length > 0 && !inputs.some(({ attribs }) => attribs['name'] === 'mail_member_type');
  return isNewer ? rolesOfGroup(page, newer) : rolesOfSubForm(page, form, inputs);
}
