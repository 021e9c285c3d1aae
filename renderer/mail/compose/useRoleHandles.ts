import { useRef } from 'react';
import type { IpcResult } from '../../../bridge';
import { useRetryAfterSignIn } from '../../kit/session/useRetryAfterSignIn';
import type { RoleRecipient } from '../../workspace/handovers';

/** What stands for each role now, by the handle that it was chosen with; nothing for one that still has its own. */
type RoleHandles = ReadonlyMap<string, string>;

/** Looks the roles up in their courses. One whose label is gone, or stands for several now, has to be chosen anew. */
async function lookUp(roles: readonly RoleRecipient[]): Promise<IpcResult<RoleHandles>> {
  const handles = new Map<string, string>();
  for (const refId of new Set(roles.map((role) => role.refId))) {
    const answer = await window.api.getCourseMailRoles(refId);
    if (!answer.ok) return answer;
    for (const { handle, label } of roles.filter((role) => role.refId === refId)) {
      const [same, ...others] = answer.data.roles.filter((role) => role.label === label);
      if (same && others.length === 0) handles.set(handle, same.handle);
    }
  }
  return { ok: true, data: handles };
}

const unchanged: Promise<IpcResult<RoleHandles>> = Promise.resolve({ ok: true, data: new Map() });

/** Handles end with their sign-in: after a new one, the roles of an open mail get those that hold now. */
export function useRoleHandles(roles: readonly RoleRecipient[]): () => Promise<IpcResult<RoleHandles>> {
  const asked = useRef(unchanged);
  const ask = () => (asked.current = lookUp(roles));
  useRetryAfterSignIn(roles.length > 0, () => void ask());
  return async () => {
    const known = await asked.current;
    return known.ok ? known : ask();
  };
}
