// The unit tests live on an ordinary morning, whenever they run: none depends on the hour, the day or the season. From
// there on, time goes by as always.
declare const __CLOCK_AHEAD__: number;

const now = Date.now;
const shifted = (): number => now() + __CLOCK_AHEAD__;
globalThis.Date = new Proxy(Date, {
  construct: (date, given: readonly unknown[], self) =>
    Reflect.construct(date, given.length === 0 ? [shifted()] : given, self) as Date,
  apply: (date) => new date(shifted()).toString(),
  get: (date, name) => (name === 'now' ? shifted : (Reflect.get(date, name) as unknown)),
});
