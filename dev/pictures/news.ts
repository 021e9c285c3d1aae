/*
 * Brings new things into the simulated world and lets the app find them. The functions that bring
 * something change only the world; the app learns of it when checkNews runs for that source. For a
 * thing to count as new, learnAll must have run before it was brought.
 */
import { checkNews } from '../checkNews';
import type { RunningApp } from '../runningApp';
import type { TestSettings } from '../servers/life/exams';
import type { RepositoryObject } from '../servers/life/repository';
import type { World } from '../servers/world';
import { chooseArea } from './frame';
import type { Places } from './places';

/** An exam whose pages fail from the start. */
export const examNobodyCanRead = ({ exams, repository }: World): TestSettings =>
  exams.test(repository.titled('Nachprüfung Datenbanken').refId);

/** Looks at everything once, so that what comes next is new. */
export async function learnAll(running: RunningApp): Promise<void> {
  // Today waits with the exams until each could be read once.
  examNobodyCanRead(running.servers.world).broken = false;
  // One source is finished before the next begins. The exam that fails was made readable above, so
  // that the check of the exams can get through.
  for (const source of ['inbox', 'exams', 'materials'] as const) await checkNews(running, source);
}

const amiraOf = ({ people }: World) => people.named('azeidler');

/**
 * Takes the first object in the group's exam folder with LF11 in its title, and throws if there is
 * none, so callers get a real exam.
 */
export function examOfToday({ repository }: World): RepositoryObject {
  const folder = repository.titled('Prüfungen FISI 25-A');
  const exam = repository.inside(folder.refId).find(({ title }) => title.includes('LF11'));
  if (!exam) throw new Error('There is no exam today.');
  return exam;
}

/** Amira hands in the exam of today, with everything right. */
export function bringResult(world: World): void {
  const { exams } = world;
  const exam = examOfToday(world);
  // start returns the attempt, and its answers are filled in place. finish is given the exam and
  // the person instead of the attempt, so both calls must name the same pair, and the answers must
  // be in before it.
  const attempt = exams.start(exam.refId, amiraOf(world));
  for (const { id, solution } of exams.test(exam.refId).questions) attempt.answers.set(id, solution);
  exams.finish(exam.refId, amiraOf(world));
}

/** Puts files into a new folder of Amira's first course. */
export function bringFiles(world: World, ...titles: readonly string[]): RepositoryObject {
  const [course] = world.repository.membershipsOf(amiraOf(world));
  // One file without content serves for all titles; only the title differs from entry to entry.
  const file = { name: 'Blatt.pdf', mediaType: 'application/pdf', data: new Uint8Array() };
  const inside = titles.map((title) => ({ kind: 'file', title, file }) as const);
  return world.repository.add({ kind: 'fold', title: 'Tag 12: Routing', inside }, course?.refId);
}

/** More folders than are looked through. */
export function bringArchive({ people, repository }: World): RepositoryObject {
  // The index starts at 0, so the titles run from "Tag 1" to "Tag 200".
  const inside = Array.from({ length: 200 }, (_, at) => ({ kind: 'fold', title: `Tag ${at + 1}` }) as const);
  const [course] = repository.membershipsOf(people.named('azeidler'));
  return repository.add({ kind: 'fold', title: 'Archiv', inside }, course?.refId);
}

export const places: Places = {
  news: async (running) => {
    const { world } = running.servers;
    // Comes before anything is brought. After that, a change is followed by a check of its own
    // source: files, then the result, then the mail.
    await learnAll(running);
    bringFiles(world, 'Arbeitsblatt Routing', 'Lösung Routing');
    await checkNews(running, 'materials');
    bringResult(world);
    await checkNews(running, 'exams');
    const from = world.people.named('joezdemir');
    const mail = { from, text: 'Hallo Amira!', at: new Date() };
    world.mailboxes.deliver(amiraOf(world), { ...mail, subject: 'Serverraum ist heute ab 13 Uhr frei' });
    await checkNews(running, 'inbox');
    await running.page.locator('.bell > button').click();
    // nth counts from 0, so this waits for the third entry in the list.
    await running.page.locator('.bell-item').nth(2).waitFor();
  },
  'courses-too-large': async (running) => {
    bringArchive(running.servers.world);
    await checkNews(running, 'materials');
    await chooseArea(running, 'courses');
    await running.page.locator('.view:not([hidden]) .notice').waitFor();
  },
};
