import { useContext } from 'react';
import { SessionGenerationContext } from './sessionContexts';

/** The sign-in's generation. Requests that must not cross a new sign-in carry it. */
export function useSessionGeneration(): number {
  const generation = useContext(SessionGenerationContext);
  if (generation === null) throw new Error('useSessionGeneration() needs the signed-in workspace around it.');
  return generation;
}
