import type { Area } from '../../bridge/navigation';
import { areaRows, type AreaRow, type Destination } from '../workspace/areaRows';

/** What the help is about: a screen, or the app as a whole. */
export type HelpArea = Destination | 'general';

export interface HelpAreaSpec extends AreaRow {
  readonly area: HelpArea;
}

const general: HelpAreaSpec = { area: 'general', icon: 'sparkles', label: 'help.areas.general' };

const screens: readonly Destination[] = [
  'today',
  'class',
  'courses',
  'learn',
  'exams',
  'berichtsheft',
  'lernzeitkonto',
  'mail',
  'chatgpt',
  'techchat',
  'settings',
];

/** In the order in which the help tells of them. */
export const helpAreas: readonly HelpAreaSpec[] = [general, ...screens.map((area) => ({ area, ...areaRows[area] }))];

export const areaSpec = (area: HelpArea): HelpAreaSpec => helpAreas.find((spec) => spec.area === area) ?? general;

/** What is on screen, for the help: the class's page is a part of Today. */
export const helpArea = (current: Area, classOpen: boolean): Destination =>
  current === 'today' && classOpen ? 'class' : current;
