import type { CommandLine as Official } from 'electron';
import type { PartOf } from '../partOf';

/** The switches of the start and of the app, which the browser gets too. */
export class CommandLine implements PartOf<Official> {
  readonly switches = new Map<string, string>();

  appendSwitch(name: string, value = ''): void {
    const before = this.switches.get(name);
    // Lists of features add up: the browser heeds only the last switch of a name.
    this.switches.set(name, before && name.endsWith('-features') ? `${before},${value}` : value);
  }

  getSwitchValue(name: string): string {
    return this.switches.get(name) ?? '';
  }

  hasSwitch(name: string): boolean {
    return this.switches.has(name);
  }

  removeSwitch(name: string): void {
    this.switches.delete(name);
  }
}
