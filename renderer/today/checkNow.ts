import type { IpcResult } from '../../bridge';
import { sources, type CheckNowResult, type Source, type WorkspaceSnapshots } from '../../bridge/workspace';

/** A check that was started by hand; it is over when the source names another attempt. */
export interface StartedCheck {
  readonly source: Source;
  readonly attemptedAtBefore: number | null;
}

type Refusal = Extract<CheckNowResult, { readonly started: false }>['reason'];
export type CheckNowOutcome =
  | { readonly started: readonly StartedCheck[] }
  /** The reason that helps most; null where no source gave one. */
  | { readonly refused: Refusal | null; readonly tooLarge: boolean };

const reasons: readonly Refusal[] = ['checking', 'recent', 'paused', 'off', 'too-large'];

/** What the answers of all sources come to, in their order. */
export function checkNowOutcome(
  answers: readonly IpcResult<CheckNowResult>[],
  before: WorkspaceSnapshots | null,
): CheckNowOutcome {
  const results = answers.map((answer) => (answer.ok ? answer.data : null));
  const started = sources
    .filter((_source, at) => results[at]?.started)
    .map((source) => ({ source, attemptedAtBefore: before?.[source].attemptedAt ?? null }));
  if (started.length > 0) return { started };
  const given = results.flatMap((result) => (result && !result.started ? [result.reason] : []));
  return { refused: reasons.find((reason) => given.includes(reason)) ?? null, tooLarge: given.includes('too-large') };
}

export const checksDone = (started: readonly StartedCheck[], snapshots: WorkspaceSnapshots | null): boolean =>
  snapshots !== null &&
  started.every(({ source, attemptedAtBefore }) => {
    const { checking, attemptedAt } = snapshots[source];
    const tooLarge = source === 'materials' && snapshots.materials.capability === 'too-large';
    return tooLarge || (!checking && attemptedAt !== attemptedAtBefore);
  });

/** Whether zUdirav answered none of them: nobody knows then whether there is something new. */
export const noneAnswered = (started: readonly StartedCheck[], snapshots: WorkspaceSnapshots | null): boolean =>
  started.every(({ source }) => {
    const problem = snapshots?.[source].problem;
    return problem === 'offline' || problem === 'ecampus-unavailable';
  });
