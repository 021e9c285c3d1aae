/** The platform writes its dates for people in Germany, whatever zone this computer is set to. */
const berlin = 'Europe/Berlin';
const dayMs = 86_400_000;

export interface IliasDateTime {
  /** "2024-03-05" */
  readonly date: string;
  /** "14:30", where the text names a time. */
  readonly time?: string;
  /** The moment in UTC; without a time, the day's beginning. */
  readonly instant: string;
}

const months: ReadonlyMap<string, number> = new Map([
  ['jan', 1],
  ['feb', 2],
  ['mär', 3],
  ['mar', 3],
  ['mrz', 3],
  ['apr', 4],
  ['mai', 5],
  ['may', 5],
  ['jun', 6],
  ['jul', 7],
  ['aug', 8],
  ['sep', 9],
  ['okt', 10],
  ['oct', 10],
  ['nov', 11],
  ['dez', 12],
  ['dec', 12],
]);

const daysFromToday: ReadonlyMap<string, number> = new Map([
  ['heute', 0],
  ['today', 0],
  ['gestern', -1],
  ['yesterday', -1],
  ['morgen', 1],
  ['tomorrow', 1],
]);

/** Reads "5. März 2024, 14:30", "05.03.2024" or "Heute, 09:15". */
export function parseIliasDateTime(text: string, today = todayInBerlin()): IliasDateTime | undefined {
  const written = parseWrittenDate(text, today);
  return written && { ...written, instant: berlinInstant(written.date, written.time) };
}

/** The same without the moment in UTC, which takes longest to find. */
export function parseWrittenDate(text: string, today: string): Omit<IliasDateTime, 'instant'> | undefined {
  const written = text.normalize('NFC').toLowerCase();
  const date = dateIn(written, today);
  if (date === undefined) return undefined;
  // Whoever has chosen a clock of twelve hours reads "4:59pm".
  const [, shown, minutes, half] = /(?<!\w)(\d{1,2}):(\d{2})([ap]m)?(?!\w)/.exec(written) ?? [];
  if (shown === undefined || minutes === undefined) return { date };
  const hours = half === undefined ? shown : String((Number(shown) % 12) + (half === 'pm' ? 12 : 0));
  return { date, time: `${hours.padStart(2, '0')}:${minutes}` };
}

function dateIn(written: string, today: string): string | undefined {
  const named = /(\d{1,2})\.\s*([a-zäöü]{3,})\.?\s+(\d{4})/.exec(written);
  if (named) {
    const month = months.get(named[2]?.slice(0, 3) ?? '');
    return month === undefined ? undefined : isoDate(Number(named[3]), month, Number(named[1]));
  }
  const numbered = /(\d{1,2})\.(\d{1,2})\.(\d{4})/.exec(written);
  if (numbered) return isoDate(Number(numbered[3]), Number(numbered[2]), Number(numbered[1]));
  const relative = /(?<!\w)(heute|gestern|morgen|today|yesterday|tomorrow)(?!\w)/.exec(written)?.[1] ?? '';
  const days = daysFromToday.get(relative);
  return days === undefined ? undefined : addDays(today, days);
}

/** "2024-03-05", or nothing where there is no such day. */
export function isoDate(year: number, month: number, day: number): string | undefined {
  const date = new Date(Date.UTC(year, month - 1, day));
  const exists = date.getUTCFullYear() === year && date.getUTCMonth() === month - 1 && date.getUTCDate() === day;
  return exists ? date.toISOString().slice(0, 10) : undefined;
}

export function addDays(date: string, days: number): string | undefined {
  const start = Date.parse(`${date}T00:00:00Z`);
  return Number.isNaN(start) ? undefined : new Date(start + days * dayMs).toISOString().slice(0, 10);
}

export const todayInBerlin = (at: Date | number = Date.now()): string =>
  new Date(Number(at) + zoneOffsetMs(Number(at), berlin)).toISOString().slice(0, 10);

/** The moment at which clocks in Berlin show this. */
export function berlinInstant(date: string, time = '00:00'): string {
  const [year = NaN, month = NaN, day = NaN] = date.split('-').map(Number);
  const [hour = NaN, minute = NaN] = time.split(':').map(Number);
  return new Date(zonedInstant(year, month, day, hour, minute, berlin)).toISOString();
}

/** The same in milliseconds; not a number where there is no such day or time. */
export function berlinWallClockMs(
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
  second: number,
): number {
  const whole = [year, month, day, hour, minute, second].every(Number.isInteger);
  const within = (value: number, end: number): boolean => value >= 0 && value < end;
  const exists = whole && isoDate(year, month, day) && within(hour, 24) && within(minute, 60) && within(second, 60);
  return exists ? zonedInstant(year, month, day, hour, minute, berlin, second) : NaN;
}

export function zonedInstant(
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
  zone: string,
  second = 0,
): number {
  const shown = Date.UTC(year, month - 1, day, hour, minute, second);
  const guess = shown - zoneOffsetMs(shown, zone);
  // Near a clock change the first offset may be that of the other side.
  return shown - zoneOffsetMs(guess, zone);
}

const clocks = new Map<string, Intl.DateTimeFormat>();

/** Making a clock takes a hundred times as long as reading it. */
function clockOf(zone: string): Intl.DateTimeFormat {
  const known = clocks.get(zone);
  if (known) return known;
  // The Swedish way of writing a moment is the ISO one.
  const clock = new Intl.DateTimeFormat('sv-SE', { timeZone: zone, dateStyle: 'short', timeStyle: 'medium' });
  clocks.set(zone, clock);
  return clock;
}

/** How far the zone's clocks are ahead of UTC at a moment. */
export function zoneOffsetMs(instant: number, zone: string): number {
  const shown = Date.parse(`${clockOf(zone).format(instant).replace(' ', 'T')}Z`);
  return shown - Math.floor(instant / 1000) * 1000;
}
