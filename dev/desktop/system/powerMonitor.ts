import { EventEmitter } from 'node:events';
import type { PowerMonitor as Official } from 'electron';
import type { PartOf } from '../partOf';

/** Whoever tests or drives the app is always at the computer. */
class PowerMonitor extends EventEmitter implements PartOf<Official> {
  getSystemIdleTime(): number {
    return 0;
  }

  getSystemIdleState(): ReturnType<Official['getSystemIdleState']> {
    return 'active';
  }
}

export const powerMonitor = new PowerMonitor();
