/**
 * Part of one of Electron's classes: whatever a class here has of it must have Electron's types. The exceptions give
 * other classes that are here in part.
 */
export type PartOf<Official, Except extends keyof Official = never> = Partial<
  Omit<Official, keyof NodeJS.EventEmitter | Except>
>;
