/*
 * Resolves a target's text through the bridge and navigates to the result.
 */
import { areaOfTarget, parseTarget, type Area, type NavigationRequest } from '../../bridge/navigation';
import type { NavigationOptions } from '../workspace/openRequests';

export interface Ways {
  readonly onGoTo: (request: NavigationRequest, options?: NavigationOptions) => void;
  readonly onShow: (area: Area) => void;
}

/** Opens what a target names, or at least its area. */
export async function openTarget(text: string, { onGoTo, onShow }: Ways, options?: NavigationOptions): Promise<void> {
  const answer = await window.api.openTarget(text);
  if (answer.ok) {
    onGoTo(answer.data, options);
    return;
  }
  // When the bridge can't open it, the text is parsed here and its area shown; text that doesn't
  // parse does nothing.
  const target = parseTarget(text);
  if (target) onShow(areaOfTarget[target.kind]);
}
