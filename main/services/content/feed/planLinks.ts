/*
 * Reads the file of a class's learning plans, and builds and recognises the addresses of their
 * pages. The bytes go through parseFile, which checks size, JSON, kind and schema and then has
 * validatePlanLinks look at the rest. The same test of an id serves the file's entries and the
 * addresses.
 */
import { addresses } from '../../../addresses';
import { isOn, parseUrl } from '../../../urls';
import { textLike } from '../../values';
import { parseFile, type FileFormat } from './files';
import { listFileProblems } from './listFile';
import { isLineOfText } from './values';

/** A learning plan in simpleclub. */
export interface PlanLink {
  readonly id: string;
  readonly title: string;
}

/** The learning plans of a class. */
export interface PlanLinksFile {
  readonly kind: 'tovilo-plan-links';
  readonly schema: 1;
  /** The class's code. */
  readonly class: string;
  readonly updatedAt: string;
  readonly plans: readonly PlanLink[];
}

const format: FileFormat = {
  kind: 'tovilo-plan-links',
  schemas: [1],
  mostBytes: 64 * 1024,
  called: 'The learning plans are',
  label: 'The file of the learning plans',
  otherKind: 'The file is not one of learning plans.',
};
export const mostPlanLinksBytes = format.mostBytes;

export const mostPlans = 60;
const mostOfTitle = 120;

/**
 * Letters and digits alone, with no slash, dot or question mark, so an id can stand in a path
 * without being escaped.
 */
export const isPlanId = textLike(/^[A-Za-z0-9]{20}$/);

export const validatePlanLinks = (value: unknown): readonly string[] =>
  listFileProblems(value, {
    kind: format.kind,
    list: 'plans',
    most: mostPlans,
    entry: 'Plan',
    fields: ['id', 'title'],
    check: () => {
      const seen = new Set<string>();
      return ({ id, title }) => {
        const valid = isPlanId(id);
        // Asked before the id is added, or each plan would count as its own double. An invalid id
        // is not remembered, so two alike get only the message that they are no ids.
        const isTwice = valid && seen.has(id);
        if (valid) seen.add(id);
        return [
          isTwice && `(${id}) is in the list twice.`,
          !valid && "has no plan's id.",
          !isLineOfText(title, mostOfTitle) && `has no title of at most ${mostOfTitle} characters.`,
        ];
      };
    },
  });

export const parsePlanLinksBytes = (bytes: Uint8Array): PlanLinksFile =>
  parseFile(bytes, format, validatePlanLinks) as PlanLinksFile;

/** What the trainee learns in simpleclub. */
export const libraryUrl = `${addresses.simpleclub.app}/library`;

const planPath = (id: string): string => `/learn/plan/${id}`;

/** The page that offers to join the plan. */
export function planLinkUrl(id: string): string {
  if (!isPlanId(id)) throw new Error("Not a plan's id.");
  return `${addresses.simpleclub.app}${planPath(id)}?origin=shareLink`;
}

/**
 * Compares the path without the query, so the address from planLinkUrl passes with its "origin".
 */
export const isPlanPage = (address: string, id: string): boolean =>
  isPlanId(id) && isOn(addresses.simpleclub.app, address) && parseUrl(address)?.pathname === planPath(id);
