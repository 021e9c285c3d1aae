/**
 * Formats milliseconds as clock text, dropping any started second.
 */
const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** The time left as a clock shows it: "1:05:09", "43:12". */
export function formatRemaining(ms: number): string {
  // NaN would survive `Math.max`, so it is caught first; negative time becomes zero.
  const all = Number.isFinite(ms) ? Math.max(0, Math.floor(ms / 1000)) : 0;
  const [hours, minutes, seconds] = [Math.floor(all / 3600), Math.floor((all % 3600) / 60), all % 60];
  const short = `${twoDigits(minutes)}:${twoDigits(seconds)}`;
  return hours > 0 ? `${hours}:${short}` : short;
}
