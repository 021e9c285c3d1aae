const months = ['Jan', 'Feb', 'Mär', 'Apr', 'Mai', 'Jun', 'Jul', 'Aug', 'Sep', 'Okt', 'Nov', 'Dez'];

const berlin = new Intl.DateTimeFormat('de-DE', {
  timeZone: 'Europe/Berlin',
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
});

function partsOf(date: Date): { readonly day: string; readonly time: string } {
  const part = Object.fromEntries(berlin.formatToParts(date).map(({ type, value }) => [type, value]));
  const month = months[Number(part['month']) - 1] ?? '';
  return { day: `${part['day']}. ${month} ${part['year']}`, time: `${part['hour']}:${part['minute']}` };
}

/** A date as the platform writes it: "12. Mär 2023, 10:15", "Heute, 07:58", "Gestern, 16:40". */
export function platformDate(date: Date, now = new Date()): string {
  const { day, time } = partsOf(date);
  if (day === partsOf(now).day) return `Heute, ${time}`;
  if (day === partsOf(new Date(now.getTime() - 86_400_000)).day) return `Gestern, ${time}`;
  if (day === partsOf(new Date(now.getTime() + 86_400_000)).day) return `Morgen, ${time}`;
  return `${day}, ${time}`;
}

/** A period as the platform writes it: "Heute, 09:59 - 16:59", "Heute, 22:00 - Morgen, 02:00". */
export function platformPeriod(from: Date, until: Date): string {
  const [first, last] = [partsOf(from), partsOf(until)];
  return `${platformDate(from)} - ${first.day === last.day ? last.time : platformDate(until)}`;
}

/** A size as the platform writes it: "312 Bytes", "1,2 KB". */
export function platformSize(bytes: number): string {
  const units = ['Bytes', 'KB', 'MB', 'GB'];
  let size = bytes;
  let unit = 0;
  for (; size >= 1024 && unit < 3; unit++) size /= 1024;
  return `${size.toLocaleString('de-DE', { maximumFractionDigits: 1 })} ${units[unit]}`;
}
