/*
 * Describes the state of a mail being written and compares it with the draft it began from. The
 * same begun that builds the first state also gives isChanged its measure, so an untouched mail
 * never counts as changed.
 */
import type { RoleRecipient } from '../../workspace/handovers';
import { isRole, sameRecipient, type Recipient } from '../../workspace/recipients';
import type { ComposeDraft } from './drafts';

/**
 * The type of the field names comes from this list, so a field added here is demanded of every
 * PerField value. rolesIn also follows its order.
 */
export const recipientFields = ['to', 'cc', 'bcc'] as const;
export type RecipientFieldName = (typeof recipientFields)[number];

type PerField<Value> = Readonly<Record<RecipientFieldName, Value>>;

/** What somebody has made of a draft. */
export interface Composition {
  readonly recipients: PerField<readonly Recipient[]>;
  /** Typed, and no recipient yet. */
  readonly pending: PerField<string>;
  readonly subject: string;
  /** Null until somebody writes: until then the text follows the signature. */
  readonly message: string | null;
}

export const begun = ({ to, cc, bcc, toText = '', ccText = '', bccText = '', subject }: ComposeDraft): Composition => ({
  recipients: { to, cc, bcc },
  pending: { to: toText, cc: ccText, bcc: bccText },
  subject,
  message: null,
});

/**
 * Order counts: the same people in another order are a change. The lengths are compared first, so
 * the empty string only satisfies the type.
 */
const areSame = (list: readonly Recipient[], other: readonly Recipient[]): boolean =>
  list.length === other.length && list.every((one, at) => sameRecipient(one, other[at] ?? ''));

/** Whether closing would lose something. */
export function isChanged(composition: Composition, draft: ComposeDraft, startingMessage: string): boolean {
  // Blanks around pending text do not count, but those in the subject do. A message that was
  // written and then put back to the starting text is no change.
  const start = begun(draft);
  const { recipients, pending, subject, message } = composition;
  return (
    recipientFields.some(
      (field) =>
        pending[field].trim() !== start.pending[field].trim() || !areSame(recipients[field], start.recipients[field]),
    ) ||
    subject !== start.subject ||
    (message !== null && message !== startingMessage)
  );
}

export const rolesIn = ({ recipients }: Composition): readonly RoleRecipient[] =>
  recipientFields.flatMap((field) => recipients[field].filter(isRole));
