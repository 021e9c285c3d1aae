import { isTag, type AnyNode, type Element } from 'domhandler';
import type { Page } from './page';

/** The platform's control classes that lead to a page: first the base class, last the command class. */
export const routes = {
  mailFolder: ['ilMailGUI', 'ilMailFolderGUI'],
  mailCompose: ['ilMailGUI', 'ilMailFormGUI'],
  mailSettings: ['ilMailGUI', 'ilMailOptionsGUI'],
  mailContacts: ['ilMailGUI', 'ilContactGUI'],
  mailGroups: ['ilMailGUI', 'ilContactGUI', 'ilMailSearchGroupsGUI'],
  berichtsheft: ['ilUIPluginRouterGUI', 'ilDigitalReportsGUI'],
} as const satisfies Record<string, readonly [string, ...string[]]>;

export type RouteName = keyof typeof routes;

/** The platform's own number for each control class, by the class's lower-case name. */
export type ControlIds = ReadonlyMap<string, string>;

const classPattern = /^[a-z]\w*$/i;
const nodesPattern = /^[a-z\d]+(?::[a-z\d]+)*$/;

/** Control ids change with updates of the platform, so they are read from the links of its menu and tabs. */
export function parseControlIds(page: Page): ControlIds {
  const votes = new Map<string, Map<string, number>>();
  const vote = (name: string, id: string): void => {
    const ids = votes.get(name.toLowerCase()) ?? new Map<string, number>();
    votes.set(name.toLowerCase(), ids.set(id, (ids.get(id) ?? 0) + 1));
  };
  for (const link of page.all('a')) {
    const href = link.attribs['href'];
    const target = href?.includes('cmdNode=') && isControl(link) ? controlTarget(href) : undefined;
    if (!target) continue;
    vote(target.baseClass, target.first);
    vote(target.commandClass, target.last);
  }
  const ids = new Map<string, string>();
  for (const [name, counts] of votes) {
    const [winner, next] = [...counts].sort(([, a], [, b]) => b - a);
    if (winner && winner[1] > (next?.[1] ?? 0)) ids.set(name, winner[0]);
  }
  return ids;
}

interface ControlTarget {
  readonly baseClass: string;
  readonly commandClass: string;
  readonly first: string;
  readonly last: string;
}

function controlTarget(href: string): ControlTarget | undefined {
  const query = new URLSearchParams(href.slice(href.indexOf('?') + 1).replace(/#.*/, ''));
  const baseClass = query.get('baseClass') ?? '';
  const commandClass = query.get('cmdClass') ?? '';
  const nodes = query.get('cmdNode') ?? '';
  if (!classPattern.test(baseClass) || !classPattern.test(commandClass) || !nodesPattern.test(nodes)) return undefined;
  const [first = '', ...rest] = nodes.split(':');
  // One id for two classes says nothing about either.
  if (rest.length === 0 && baseClass.toLowerCase() !== commandClass.toLowerCase()) return undefined;
  return { baseClass, commandClass, first, last: rest.at(-1) ?? first };
}

/** Whether the link stands in the platform's menu or tabs, and not in what an author has written into the page. */
function isControl(link: Element): boolean {
  let isInControls = false;
  for (let node: AnyNode | null = link; node; node = node.parent) {
    if (!isTag(node)) continue;
    const { class: classes = '', id } = node.attribs;
    if (classes.includes('ilc_')) return false;
    isInControls ||= classes.includes('il-maincontrols') || id === 'ilTab' || id === 'ilSubTab';
  }
  return isInControls;
}

/** One changed id means that the platform has numbered its classes anew: nothing known before holds then. */
export function mergeControlIds(known: ControlIds, learned: ControlIds): ControlIds {
  const renumbered = [...learned].some(([name, id]) => known.has(name) && known.get(name) !== id);
  return new Map(renumbered ? learned : [...known, ...learned]);
}

/** The query that opens a route's page, once all its ids are known. */
export function controlQuery(ids: ControlIds, classes: readonly [string, ...string[]]): string | undefined {
  const nodes = classes.map((name) => ids.get(name.toLowerCase()));
  if (nodes.includes(undefined)) return undefined;
  const commandClass = classes.at(-1) ?? classes[0];
  return `cmdClass=${commandClass.toLowerCase()}&cmdNode=${nodes.join(':')}&baseClass=${classes[0]}`;
}
