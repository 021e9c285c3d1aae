/** One channel name for each request of a feature: a missing or an extra one does not compile. */
export type ChannelsOf<Table> = Readonly<Record<keyof Table, string>>;

/** A request whose feature is not built yet: it takes anything and fails with "not-found". */
export type Unbuilt = (...args: readonly unknown[]) => unknown;
