import { useState } from 'react';
import { useMinuteClock } from '../../kit/page/useMinuteClock';
import { sameDay } from '../model/mailDates';

/** By which time a list tells "today" and "yesterday": when it was read, until that day is over. */
export function useListTime(readAt: Date): Date {
  const now = useMinuteClock();
  const [time, setTime] = useState(now);
  if (!sameDay(time, now)) setTime(now);
  return sameDay(readAt, now) ? readAt : time;
}
