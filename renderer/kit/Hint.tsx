import { Tooltip, type PositioningShorthand } from '@fluentui/react-components';
import type { ReactElement } from 'react';
import './Hint.css';

interface HintProps {
  readonly text: string;
  /** What the hint is for; its own name says the same. */
  readonly children: ReactElement;
}

/** In the top bar it stands beside its button: what is below belongs to the area, and a site there would hide it. */
const place: PositioningShorthand = { position: 'above', fallbackPositions: ['before', 'after', 'below'] };

/** The words for a button that shows only its symbol, as long as somebody points at it. */
export const Hint = ({ text, children }: HintProps) => (
  <Tooltip content={{ children: text, className: 'hint' }} relationship="inaccessible" positioning={place}>
    {children}
  </Tooltip>
);
