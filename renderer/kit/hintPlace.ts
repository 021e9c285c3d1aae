import type { PositioningShorthand } from '@fluentui/react-components';

/** Hints stand above their button. In the top bar they stand beside it: what is below belongs to the area. */
export const hintPlace: PositioningShorthand = {
  position: 'above',
  fallbackPositions: ['before', 'after', 'below'],
};
