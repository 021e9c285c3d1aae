import { getCourses } from '../../main/ecampus/courses/dashboard';
import { CurriculumDiscovery } from '../../main/ecampus/plan/curriculumDiscovery';
import { requests } from './exams';
import type { Rows } from './rows';

export const rows: Rows = {
  // The class's plan is found in its group; the sign-in has read the courses already.
  'setup.find.requests': requests(getCourses, async (client) => {
    const { signal } = new AbortController();
    const discovery = new CurriculumDiscovery(client);
    const group = (await discovery.discover(signal)).courses.find(({ title }) => title === 'FISI 25-A');
    const { candidates } = await discovery.discover(signal, group?.id);
    if (candidates.length !== 1) throw new Error('The plan was not found.');
  }),
};
