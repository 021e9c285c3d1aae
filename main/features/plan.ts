/*
 * Keeps the course plans of the accounts and the state of their setup, each in a personal file,
 * and answers the requests for both. The setup reads an account's earlier plan from the schedules.
 * Around these two, the handlers get small functions for the account's name, its display name, and
 * the picking and reading of PDFs.
 */
import { within } from '../app/within';
import { logAs } from '../log';
import { planAnswers } from '../requests/plan';
import { AccountSchedules } from '../services/plan/accountSchedules';
import { CourseSetup } from '../services/plan/courseSetup';
import { pickSchedulePdf, readLocalPdf } from '../services/plan/localPdf';
import { readCourseSetupData, readSchedules } from '../services/plan/readPlan';
import { parseSchedulePdfWithReview } from '../services/plan/schedulePdf';
import { unitedSchedules, unitedSetups } from '../services/plan/unitedPlans';
import type { SessionLease } from '../session';
import type { classFeature } from './class';
import type { Ground } from './ground';

/** The account's own name. Nobody waits long for it: it only says whose plan is looked at. */
async function accountName({ client }: SessionLease): Promise<string | undefined> {
  // Without a client there is no platform to ask, so the class module is not loaded either.
  if (!client) return undefined;
  const { getClassIdentity } = await import('../ecampus/class');
  const name = getClassIdentity(client).then(({ member }) => member.name);
  // Running out of time and a failed reading both end as undefined, so the caller handles one kind
  // of missing name.
  return within(1000, name, () => undefined).catch(() => undefined);
}

/** The course plan, from its PDF to the account's own, and the setup that leads there. */
export function planFeature(
  { downloadFolder, files, texts, workspace, wrappers }: Ground,
  { profiles }: Pick<ReturnType<typeof classFeature>, 'profiles'>,
) {
  const log = logAs('[Schedule]');
  const schedules = new AccountSchedules(
    files.open('schedule.json', { parse: (value) => readSchedules(value, log), unite: unitedSchedules, log }),
  );
  const setup = new CourseSetup({
    file: files.open('course-setup.json', {
      parse: readCourseSetupData,
      unite: unitedSetups,
      log: logAs('[CourseSetup]'),
    }),
    earlierPlan: async (account) => (await schedules.get(account)).plan,
    readPdf: parseSchedulePdfWithReview,
  });
  return {
    setup,
    answers: planAnswers(wrappers, {
      setup,
      schedules,
      workspace,
      accountName,
      // Looks at own keys only, so an account named like something on Object.prototype is not
      // found by mistake. Without a stored profile the empty object gives false.
      hasDisplayName: async (account) => Object.hasOwn((await profiles.read())?.displayNames ?? {}, account),
      // The folder is asked for at each picking, as asking also makes it when it is missing.
      pickPdf: (asking) => pickSchedulePdf(asking, { folder: downloadFolder(), texts }),
      readPdf: readLocalPdf,
      // Handed over as a function, so the module loads only when the handlers call it.
      platform: () => import('../services/plan/platformPlans'),
    }),
  };
}
