import type { ReactNode } from 'react';
import './StatusPill.css';
import type { Tint } from './look/tints';

/** The state of a thing, in words. */
export const StatusPill = ({ tint, children }: { readonly tint: Tint; readonly children: ReactNode }) => (
  <span className="status-pill" data-tint={tint}>
    {children}
  </span>
);
