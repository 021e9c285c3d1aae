/** One channel name for each request of a feature: a missing or an extra one does not compile. */
export type ChannelsOf<Table> = Readonly<Record<keyof Table, string>>;
