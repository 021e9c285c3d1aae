import type { ClassMember } from '../../../bridge/class';
import type { DisplayNames } from '../../../bridge/profile';

const name = /^\p{L}(?:[\p{L}'’-]*\p{L})$/u;

/** The first word, when it looks like a name. */
function firstName(text: string | null | undefined): string | undefined {
  const [word = ''] = (text ?? '').trim().split(/\s+/);
  return name.test(word) ? word : undefined;
}

/** What to call the trainee: as they chose, else by the first name that is known for certain. */
export function greetingName(
  names: DisplayNames | null,
  members: readonly ClassMember[],
  ownFirstName: string | null,
): string | null {
  const chosen = names?.displayName === names?.name ? names?.displayName : undefined;
  const self = members.find(({ isSelf, hasPublicName }) => isSelf && hasPublicName);
  const short = names?.eCampusName.trim() ?? '';
  return (
    firstName(chosen) ??
    firstName(ownFirstName) ??
    firstName(self?.name) ??
    // A single word may be a login.
    (/\s/.test(short) ? firstName(short) : undefined) ??
    null
  );
}
