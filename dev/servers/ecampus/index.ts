import type { Site } from '../sites';
import { chatPages, chatSignedOut } from './chat';
import { contactsPages } from './contacts';
import { dashboardPages, startPage } from './dashboard';
import { errorPage } from './errorPage';
import { evaluationPages } from './evaluation';
import { examPicture } from './examPictures';
import { examPages } from './exams';
import { lernzeitkontoLink } from './lernzeitkonto';
import { mailPages } from './mail';
import { maintenance } from './maintenance';
import { memberPages } from './members';
import { picture } from './pictures';
import { playerPages } from './player';
import { profilePages } from './profile';
import { reportPages } from './reports';
import { repositoryPages } from './repository';
import { personOf, signedOut, startPages } from './signIn';
import { visitOf, type Pages } from './visit';

/** Each feature's pages; the first that knows an address answers it. */
const features: readonly Pages[] = [
  errorPage,
  profilePages,
  dashboardPages,
  chatPages,
  memberPages,
  lernzeitkontoLink,
  repositoryPages,
  mailPages,
  contactsPages,
  examPages,
  playerPages,
  reportPages,
  evaluationPages,
];

/** With a form whose token it does not know the platform does nothing: it shows what the area begins with. */
function withKnownToken(request: Request, token: string): Request {
  const { origin, searchParams } = new URL(request.url);
  const given = searchParams.get('rtoken');
  if (request.method !== 'POST' || given === null || given === token) return request;
  return new Request(`${origin}/ilias.php?baseClass=${searchParams.get('baseClass') ?? ''}`, {
    headers: request.headers,
  });
}

/** The learning platform. */
export const ecampus: Site = async (request, world) => {
  const closed = maintenance(request, world);
  if (closed) return closed;
  const start = picture(request) ?? examPicture(world, request) ?? (await startPages(world, request));
  if (start) return start;
  const person = personOf(world, request);
  if (!person) return chatSignedOut(request) ?? signedOut(world, request);
  const visit = visitOf(world, withKnownToken(request, world.signIns.tokenOf(person)), person);
  if (world.controls.areCurrent(visit.url.searchParams)) {
    for (const pages of features) {
      const answer = await pages(visit);
      if (answer) return answer;
    }
  }
  // An address that the platform cannot place leads to its start page.
  return startPage(visit);
};
