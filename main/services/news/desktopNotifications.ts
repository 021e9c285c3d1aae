import type { Notification, NotificationConstructorOptions } from 'electron';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import { launchArguments, parseLaunchArguments, type Launch } from '../workspace/navigation';
import type { DesktopNews } from './desktopTexts';

type Shown = Pick<Notification, 'close' | 'show' | 'on'>;

interface Options {
  readonly supported: () => boolean;
  readonly create: (options: NotificationConstructorOptions) => Shown;
  /** Windows hands a click back by what the notification carries, also after a restart of the app. */
  readonly carriesLaunch: boolean;
  readonly open: (launch: Launch) => void;
  readonly log: Log;
  /** A clock that is never set back. */
  readonly clock?: () => number;
}

/** The oldest ones stay on screen beyond that, but are no longer taken back. */
const mostLive = 200;

/** One click can arrive twice: from the notification and from Windows. */
const sameClickMs = 1000;

const weightOf = ({ section, target }: Launch): number => (target ? 2 : section ? 1 : 0);

const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
};

/** XML knows no other control characters, and Windows shows nothing at all when one is in it. */
const xmlText = (text: string): string =>
  text.replace(/[\0-\x08\x0b\x0c\x0e-\x1f]/g, '').replace(/[&<>"']/g, (letter) => entities[letter] ?? '');

export function notificationXml({ title, body, ...launch }: DesktopNews): string {
  const carried = launchArguments(launch);
  return [
    carried ? `<toast launch="${xmlText(carried)}">` : '<toast>',
    '<visual><binding template="ToastGeneric">',
    `<text>${xmlText(title)}</text><text>${xmlText(body)}</text>`,
    '</binding></visual></toast>',
  ].join('');
}

/** The notifications on the desktop: shown, opened by a click, and taken back when they are another person's. */
export class DesktopNotifications {
  /** Kept also because a notification that nobody holds loses its click. */
  readonly #live = new Set<Shown>();
  #lastClick = { at: -Infinity, weight: 0 };
  #workspace: number | undefined;

  constructor(private readonly options: Options) {}

  show(news: DesktopNews): void {
    const { carriesLaunch, create, log, supported } = this.options;
    const { title, body, ...launch } = news;
    let shown: Shown | undefined;
    const failed = (reason: string): void => {
      if (shown) this.#live.delete(shown);
      log(`Could not show a toast: ${reason}`);
    };
    try {
      if (!supported()) return;
      const notification = create({ title, body, ...(carriesLaunch ? { toastXml: notificationXml(news) } : {}) });
      shown = notification;
      notification.on('click', () => {
        this.#live.delete(notification);
        this.#clicked(launch);
      });
      notification.on('failed', (_event, reason) => failed(reason));
      this.#live.add(notification);
      for (const oldest of this.#live) {
        if (this.#live.size <= mostLive) break;
        this.#live.delete(oldest);
      }
      notification.show();
    } catch (failure) {
      failed(errorDetail(failure));
    }
  }

  /** Windows tells of a click, perhaps on a notification of an earlier run. */
  activated(carried: unknown): void {
    this.#clicked(parseLaunchArguments(carried));
  }

  /** Takes back what belongs to another workspace. */
  keepOnly(workspace: number): void {
    if (workspace === this.#workspace) return;
    this.#workspace = workspace;
    const live = [...this.#live];
    this.#live.clear();
    for (const notification of live) {
      try {
        notification.close();
      } catch (failure) {
        this.options.log(`Could not take a toast back: ${errorDetail(failure)}`);
      }
    }
  }

  #clicked(launch: Launch): void {
    const at = (this.options.clock ?? (() => performance.now()))();
    const weight = weightOf(launch);
    if (at - this.#lastClick.at < sameClickMs && weight <= this.#lastClick.weight) return;
    this.#lastClick = { at, weight };
    this.options.open(launch);
  }
}
