import { readFileSync } from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { PresenceState } from '../../../bridge/presence';
import type { SessionStatus } from '../../../bridge';
import { countsAsOnline } from '../../session';
import { isMissing } from '../../storage/persist';
import { fieldsOf } from '../values';
import type { PresenceClient } from './presence';

interface Options {
  /** A plain file: the choice is the computer's, and outlives sign-outs and the deletion of the local data. */
  readonly file: string;
  readonly client: Pick<PresenceClient, 'start' | 'stop' | 'online'>;
}

/** People count unless they said no; a choice that cannot be read counts as one. */
function storedChoice(file: string): boolean {
  try {
    return fieldsOf(JSON.parse(readFileSync(file, 'utf8')))?.['enabled'] === true;
  } catch (failure) {
    return isMissing(failure);
  }
}

/** Lets the app be counted while someone is signed in and has not switched it off. */
export class PresenceSwitch {
  #enabled: boolean;
  #signedIn = false;

  constructor(private readonly options: Options) {
    this.#enabled = storedChoice(options.file);
  }

  get state(): PresenceState {
    return { enabled: this.#enabled, online: this.options.client.online };
  }

  follow(status: SessionStatus): void {
    this.#signedIn = countsAsOnline(status);
    this.#apply();
  }

  /** Keeps the choice first: one that cannot be kept changes nothing. */
  async choose(enabled: boolean): Promise<PresenceState> {
    const { file } = this.options;
    await mkdir(path.dirname(file), { recursive: true });
    await writeFile(file, JSON.stringify({ enabled }));
    this.#enabled = enabled;
    this.#apply();
    return this.state;
  }

  #apply(): void {
    if (this.#enabled && this.#signedIn) this.options.client.start();
    else this.options.client.stop();
  }
}
