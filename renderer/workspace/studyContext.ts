import type { StudyHandoff } from './handovers';
import type { DayOverview } from './plan/today';

type StudyContext = StudyHandoff['context'];

const longestLabel = 160;
const mostTopics = 8;

/** Any text as one line of so many characters at most. */
export function oneLine(text: string, longest: number): string {
  const line = text.replace(/\s+/g, ' ').trim();
  return line.length > longest ? `${line.slice(0, longest - 1).trimEnd()}…` : line;
}

function learned(overview: DayOverview): Pick<StudyContext, 'module' | 'day'> | null {
  if (overview.state === 'classDay') {
    const { module, day, totalDays } = overview.status;
    return { module: module.title, day: { number: day, total: totalDays > 0 ? totalDays : null } };
  }
  if (overview.state === 'noSchedule' || (overview.state === 'noClass' && overview.beforeCourse)) return null;
  const { next, long } = overview;
  // Before a module begins there is nothing to repeat.
  return next && !long && next.day > 1 ? { module: next.module.title, day: null } : null;
}

/** What the trainee learns today, or goes on with after a few days off; null when there is no such module. */
export function studyContextOf(overview: DayOverview, topics: readonly string[] = []): StudyContext | null {
  const found = learned(overview);
  const module = oneLine(found?.module ?? '', longestLabel);
  if (!found || module === '') return null;
  const labels = new Set(topics.map((topic) => oneLine(topic, longestLabel)).filter((topic) => topic !== ''));
  return { module, day: found.day, topics: [...labels].slice(0, mostTopics) };
}
