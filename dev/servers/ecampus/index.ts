import type { Site } from '../sites';
import { chatPages, chatSignedOut } from './chat';
import { contactsPages } from './contacts';
import { dashboardPages, startPage } from './dashboard';
import { examPages } from './exams';
import { mailPages } from './mail';
import { memberPages } from './members';
import { picture } from './pictures';
import { profilePages } from './profile';
import { repositoryPages } from './repository';
import { personOf, signedOut, startPages } from './signIn';
import { visitOf, type Pages } from './visit';

/** Each feature's pages; the first that knows an address answers it. */
const features: readonly Pages[] = [
  profilePages,
  dashboardPages,
  chatPages,
  memberPages,
  repositoryPages,
  mailPages,
  contactsPages,
  examPages,
];

/** The learning platform. */
export const ecampus: Site = async (request, world) => {
  const start = picture(request) ?? (await startPages(world, request));
  if (start) return start;
  const person = personOf(world, request);
  if (!person) return chatSignedOut(request) ?? signedOut(world);
  const visit = visitOf(world, request, person);
  if (world.controls.areCurrent(visit.url.searchParams)) {
    for (const pages of features) {
      const answer = await pages(visit);
      if (answer) return answer;
    }
  }
  // An address that the platform cannot place leads to its start page.
  return startPage(visit);
};
