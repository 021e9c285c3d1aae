import type { ReactNode } from 'react';
import { FailedState } from '../../kit/FailedState';
import { StateMessage } from '../../kit/StateMessage';
import type { Reading } from '../Readings';
import { KmSkeletons } from './KmSkeletons';

interface ReadingStateProps<Entry> {
  readonly reading: Reading<unknown> | undefined;
  /** Missing until it was read once. */
  readonly entries: readonly Entry[] | null | undefined;
  /** Said when it cannot be loaded. */
  readonly failed: string;
  /** Stands where there is nothing. */
  readonly empty: { readonly icon: 'book' | 'folder'; readonly text: string };
  readonly onRetry: () => void;
  readonly children: (entries: readonly Entry[]) => ReactNode;
}

/** Shows what was read, or how the reading goes. */
export function ReadingState<Entry>({ reading, entries, failed, empty, onRetry, children }: ReadingStateProps<Entry>) {
  if (entries) return entries.length > 0 ? children(entries) : <StateMessage {...empty} />;
  if (reading?.failure) return <FailedState failure={reading.failure} what={failed} onRetry={onRetry} />;
  return <KmSkeletons />;
}
