import { longestDisplayName, type DisplayNames, type SetDisplayNameAnswer } from '../../../bridge/profile';
import type { ClassIdentity } from '../../ecampus/class/identity';
import { classmateNamed, feedbackName } from '../../ecampus/class/names';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { united } from '../../storage/united';
import { entriesOf, fieldsOf, textLike } from '../values';

/** What people on this computer want to be called, by the number of their account. */
export interface Profiles {
  readonly displayNames: Readonly<Record<string, string>>;
}

type Checked = { readonly name: string } | { readonly problem: 'length' | 'characters' };

/** The name as it is kept; empty where none is wished for. */
export function checkDisplayName(text: string): Checked {
  const name = text.normalize('NFC').replace(/\s+/g, ' ').trim();
  if (Array.from(name).length > longestDisplayName) return { problem: 'length' };
  const isName = /^[\p{L}\p{M}\p{N} .'_@+-]*$/u.test(name) && (name === '' || /[\p{L}\p{N}]/u.test(name));
  return isName ? { name } : { problem: 'characters' };
}

function keptName(value: unknown): string | undefined {
  const checked = typeof value === 'string' ? checkDisplayName(value) : { name: '' };
  return ('name' in checked && checked.name) || undefined;
}

export function readProfiles(data: unknown): Profiles | undefined {
  const displayNames = fieldsOf(fieldsOf(data)?.['displayNames']);
  return displayNames && { displayNames: entriesOf(displayNames, textLike(/^\d+$/), keptName) };
}

export const unitedProfiles = (earlier: Profiles, newer: Profiles): Profiles => ({
  displayNames: united(earlier.displayNames, newer.displayNames),
});

/** What someone is called: as they wish, unless a classmate goes by that name. */
export function namesOf(identity: ClassIdentity, stored: string | undefined): DisplayNames {
  const eCampusName = feedbackName(identity.member);
  return {
    avatarId: identity.userId,
    eCampusName,
    displayName: stored ?? null,
    name: stored && !classmateNamed(stored, identity) ? stored : eCampusName,
  };
}

interface Options {
  readonly file: Pick<SecureJsonFile<Profiles>, 'read' | 'update'>;
  readonly identity: () => Promise<ClassIdentity>;
}

export async function displayNames({ file, identity }: Options): Promise<DisplayNames> {
  const known = await identity();
  return namesOf(known, (await file.read())?.displayNames[known.userId]);
}

/** Takes the wish, or says why not; an empty name, or the platform's own, takes back an earlier one. */
export async function setDisplayName(
  wish: string | null,
  { file, identity, assertCurrent }: Options & { readonly assertCurrent: () => void },
): Promise<SetDisplayNameAnswer> {
  const checked = checkDisplayName(wish ?? '');
  if ('problem' in checked) return { saved: false, problem: checked.problem };
  const { name } = checked;
  const known = await identity();
  if (classmateNamed(name, known)) return { saved: false, problem: 'taken' };
  assertCurrent();
  const stored = name === '' || name === feedbackName(known.member) ? undefined : name;
  // In memory it holds at once, also where this computer cannot keep it.
  await file.update((profiles) => {
    const others = Object.entries(profiles?.displayNames ?? {}).filter(([id]) => id !== known.userId);
    return { displayNames: Object.fromEntries(stored === undefined ? others : [...others, [known.userId, stored]]) };
  });
  return { saved: true, names: namesOf(known, stored) };
}
