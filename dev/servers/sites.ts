import { ecampus } from './ecampus';
import { content } from './others/content';
import { graph } from './others/graph';
import { learnSpace } from './others/learnSpace';
import { lernzeitkonto } from './others/lernzeitkonto';
import { login } from './others/login';
import { microsoftSignIn } from './others/microsoftSignIn';
import { outlook, outlookSignIn } from './others/outlook';
import { presence } from './others/presence';
import { simpleclub, simpleclubSignIn } from './others/simpleclub';
import { techChat } from './others/techChat';
import { update } from './others/update';
import { weather } from './others/weather';
import type { World } from './world';

/** One server, by what it answers. */
export type Site = (request: Request, world: World) => Response | Promise<Response>;

/** A place whose capability is still to come: it says so instead of pretending. */
const empty: Site = () => new Response('Nothing is here yet.', { status: 404 });

/** Every host name that the local servers answer for. */
export const sites: Readonly<Record<string, Site>> = {
  'zudirav.test': ecampus,
  'login.test': login,
  'learnspace.test': learnSpace,
  'tovilo.test': empty,
  'update.test': update,
  'content.test': content,
  'presence.test': presence,
  'weather.test': weather,
  'graph.test': graph,
  'microsoft.test': microsoftSignIn,
  'simpleclub.test': simpleclub,
  'login.simpleclub.test': simpleclubSignIn,
  'lernzeitkonto.test': lernzeitkonto,
  'techchat.test': techChat,
  'outlook.test': outlook,
  'office.outlook.test': outlook,
  'login.outlook.test': outlookSignIn,
};
