import type { UnsavedWorkCheck } from '../../bridge';
import type { UnsavedWorkGate } from '../unsaved/UnsavedWorkGate';
import type { UnsavedWorkRegistry } from '../unsaved/UnsavedWorkRegistry';

/**
 * Tells the main process whether anything is unsaved, and keeps the page from being left while something is. Answers
 * the function that ends it.
 */
export function reportUnsavedWork(registry: UnsavedWorkRegistry, gate: UnsavedWorkGate): () => void {
  let told: boolean | undefined;
  const keepPage = (event: BeforeUnloadEvent) => event.preventDefault();
  const report = () => {
    const unsaved = gate.hasUnsaved();
    if (unsaved === told) return;
    told = unsaved;
    void window.api.setUnsavedWork(unsaved);
    if (unsaved) window.addEventListener('beforeunload', keepPage);
    else window.removeEventListener('beforeunload', keepPage);
  };
  report();
  const unsubscribe = registry.subscribe(report);
  return () => {
    unsubscribe();
    window.removeEventListener('beforeunload', keepPage);
  };
}

/** Answers the main process when it asks whether the app may go. Answers the function that ends it. */
export function answerUnsavedWorkChecks(gate: UnsavedWorkGate): () => void {
  const answer = async ({ id, action }: UnsavedWorkCheck) => {
    void window.api.answerUnsavedWorkCheck(id, 'received');
    let go = false;
    try {
      go = await gate.check(action, () => void window.api.answerUnsavedWorkCheck(id, 'asking'));
    } catch (failure) {
      console.error('[Unsaved work] The check failed:', failure);
    }
    void window.api.answerUnsavedWorkCheck(id, go ? 'proceed' : 'cancel');
  };
  return window.api.onUnsavedWorkCheck((question) => void answer(question));
}
