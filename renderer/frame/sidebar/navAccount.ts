import type { ClassMember } from '../../../bridge/class';

export interface NavAccount {
  readonly name: string;
  /** Stand where there is no picture. */
  readonly initials: string;
}

/** Who is signed in: by the name in use, else as the class lists the trainee. */
export function navAccount(
  nameInUse: string | undefined,
  members: readonly Pick<ClassMember, 'name' | 'isSelf'>[] = [],
): NavAccount | null {
  const name = (nameInUse ?? members.find(({ isSelf }) => isSelf)?.name ?? '').trim();
  if (name === '') return null;
  const words = name.split(/\s+/);
  const ends = words.length > 1 ? [words.at(0), words.at(-1)] : words;
  const initials = ends.map((word) => /[\p{L}\p{N}]/u.exec(word ?? '')?.[0] ?? '').join('');
  return { name, initials: initials.toUpperCase() };
}
