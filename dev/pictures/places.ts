import { readdir } from 'node:fs/promises';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import type { RunningApp } from '../runningApp';

/** Brings the app to a place, as a person would get there. */
export type GoTo = (running: RunningApp) => Promise<void>;

/**
 * A feature's places: `export const places: Places = { … }` in dev/pictures/<feature>.ts. They start from the signed-in
 * app; those of `beforeSignIn` from the app as it opens.
 */
export type Places = Readonly<Record<string, GoTo>>;

interface Found {
  readonly signedIn: boolean;
  readonly goTo: GoTo;
}

/** Every place of every feature. */
export async function allPlaces(): Promise<ReadonlyMap<string, Found>> {
  const found = new Map<string, Found>();
  const files = (await readdir(import.meta.dirname)).filter((file) => file.endsWith('.ts') && file !== 'places.ts');
  for (const file of files.sort()) {
    const feature = (await import(pathToFileURL(path.join(import.meta.dirname, file)).href)) as {
      places?: Places;
      beforeSignIn?: Places;
    };
    for (const [name, goTo] of Object.entries(feature.beforeSignIn ?? {})) found.set(name, { signedIn: false, goTo });
    for (const [name, goTo] of Object.entries(feature.places ?? {})) found.set(name, { signedIn: true, goTo });
  }
  return found;
}
