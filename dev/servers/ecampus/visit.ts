import type { Person } from '../life/people';
import type { World } from '../world';

/** One request for a page by somebody who is signed in. */
export interface Visit {
  readonly world: World;
  readonly request: Request;
  readonly url: URL;
  readonly person: Person;
  /** The controllers and the command that the address names, in lower case; empty where it names none. */
  readonly base: string;
  readonly control: string;
  readonly command: string;
}

/** A feature's pages: the answer to a visit, or nothing when it is for another feature. */
export type Pages = (visit: Visit) => Response | undefined | Promise<Response | undefined>;

export const visitOf = (world: World, request: Request, person: Person): Visit => {
  const url = new URL(request.url);
  const parameter = (name: string): string => url.searchParams.get(name)?.toLowerCase() ?? '';
  return {
    world,
    request,
    url,
    person,
    base: parameter('baseClass'),
    control: parameter('cmdClass'),
    command: parameter('cmd'),
  };
};
