import type { Translate } from '../../../texts';
import { currentLocale, translate, type IntlLocale } from './texts';

/**
 * Keeps every formatter it makes, since making one is slow and screens format whenever they draw. Options are told
 * apart by identity: callers keep theirs as constants.
 */
function keeping<Options extends object, Format>(make: (locale: IntlLocale, options: Options) => Format) {
  const kept = new WeakMap<Options, Map<IntlLocale, Format>>();
  return (options: Options): Format => {
    const locale = currentLocale();
    const formats = kept.get(options) ?? new Map<IntlLocale, Format>();
    const format = formats.get(locale) ?? make(locale, options);
    kept.set(options, formats.set(locale, format));
    return format;
  };
}

/** Dates and times in the window's language. English hours have no leading zero. */
export const dateFormat = keeping((locale, options: Intl.DateTimeFormatOptions) =>
  options.hour === '2-digit' && locale === 'en-US'
    ? new Intl.DateTimeFormat(locale, { ...options, hour: 'numeric' })
    : new Intl.DateTimeFormat(locale, options),
);

const plain: Intl.NumberFormatOptions = {};
const keptNumberFormat = keeping((locale, options: Intl.NumberFormatOptions) => new Intl.NumberFormat(locale, options));

/** Numbers in the window's language. */
export const numberFormat = (options: Intl.NumberFormatOptions = plain): Intl.NumberFormat => keptNumberFormat(options);

const planDay: Intl.DateTimeFormatOptions = { weekday: 'short', day: '2-digit', month: '2-digit', timeZone: 'UTC' };
const fullPlanDay: Intl.DateTimeFormatOptions = { ...planDay, year: 'numeric' };

/** The noon of a day "YYYY-MM-DD", which is the same day in every country's time that people learn in. */
export const noon = (day: string): Date => new Date(`${day}T12:00:00Z`);

/** A day "YYYY-MM-DD" as weekday, day and month. */
export const planDayLabel = (day: string): string => dateFormat(planDay).format(noon(day));

/** The same with the year. */
export const fullPlanDayLabel = (day: string): string => dateFormat(fullPlanDay).format(noon(day));

const percent: Intl.NumberFormatOptions = { style: 'percent', maximumFractionDigits: 1 };

/** A value from 0 to 100 as a percentage. */
export const percentText = (value: number): string => numberFormat(percent).format(value / 100);

/** A count for a small badge. */
export const badgeCount = (count: number): string => (count > 99 ? '99+' : String(count));

const size: Intl.NumberFormatOptions = { maximumFractionDigits: 1 };
const kib = 1024;
const mib = kib * kib;

export function fileSizeText(bytes: number, t: Translate = translate): string {
  if (bytes >= mib) return t('common.sizeMb', { size: numberFormat(size).format(bytes / mib) });
  if (bytes >= kib) return t('common.sizeKb', { size: numberFormat(size).format(bytes / kib) });
  return t('common.sizeBytes', { count: bytes });
}

/** How long someone learned or was there, in whole minutes. */
export function learningDurationText(seconds: number, t: Translate = translate): string {
  const all = Math.round(seconds / 60);
  const [hours, minutes] = [Math.floor(all / 60), all % 60];
  if (hours === 0) return t('today.learningTime.minutes', { count: minutes });
  if (minutes === 0) return t('today.learningTime.hours', { count: hours });
  return t('today.learningTime.hoursMinutes', { hours, minutes });
}
