import type { ZuzChatFile } from '../../bridge/chat';

/** Someone to write to. Without a login the trainee completes the address. */
export interface Person {
  readonly name: string;
  readonly login?: string;
}

/** A course's role that can be written to; the handle holds for one sign-in. */
export interface RoleRecipient {
  readonly kind: 'role';
  readonly handle: string;
  readonly label: string;
  /** The course's title. */
  readonly course: string;
  readonly refId: string;
}

export type ComposeRequest = { readonly id: number } & (
  { readonly recipient: Person } | { readonly roles: readonly RoleRecipient[] }
);

export interface ChatAttachRequest {
  readonly id: number;
  readonly file: ZuzChatFile;
}

/** What the trainee learns today, to go on with in the chat. */
export interface StudyHandoff {
  readonly source: 'today';
  readonly context: {
    readonly module: string;
    readonly day: { readonly number: number; readonly total: number | null } | null;
    readonly topics: readonly string[];
  };
}

/** A handoff with the sign-in's generation in which it was made. */
export interface Study {
  readonly handoff: StudyHandoff;
  readonly generation: number;
}

export interface ChatStudyRequest extends Study {
  readonly id: number;
  /** Whether it takes the place of a question that was not sent yet. */
  readonly mode: 'replace' | 'keep';
}
