import type { Area } from '../../bridge/navigation';
import type { TextKey } from '../../texts';
import type { IconName } from '../kit/icons';

/** Where the sidebar and the search lead: the areas, and the class's page, which is a part of Today. */
export type Destination = Area | 'class';

export interface AreaRow {
  readonly icon: IconName;
  readonly label: TextKey;
}

/** How each is called and drawn. */
export const areaRows = {
  today: { icon: 'today', label: 'nav.today' },
  courses: { icon: 'book', label: 'nav.courses' },
  learn: { icon: 'graduationCap', label: 'nav.learn' },
  exams: { icon: 'exam', label: 'nav.exams' },
  berichtsheft: { icon: 'notebook', label: 'nav.berichtsheft' },
  lernzeitkonto: { icon: 'hourglass', label: 'nav.lernzeitkonto' },
  mail: { icon: 'mail', label: 'nav.mail' },
  class: { icon: 'users', label: 'nav.classGroup' },
  chatgpt: { icon: 'chat', label: 'nav.chatgpt' },
  techchat: { icon: 'headset', label: 'nav.techchat' },
  settings: { icon: 'settings', label: 'settings.title' },
} as const satisfies Readonly<Record<Destination, AreaRow>>;
