import type { PreviewReason } from '../../../bridge/preview';
import type { PreviewEntry } from '../../preview/KmPreviewPaper';

/** Something to do with an item, and whether it is being done. */
interface Offer {
  readonly onClick: () => void;
  readonly busy: boolean;
  /** It is being done for another item, and one goes after the other. */
  readonly waits?: boolean;
}

/** Where an item stands when one after the other has its turn; `current` is the id of the one that has it. */
export const turnOf = ({ id }: { readonly id: string }, current: string | null): Pick<Offer, 'busy' | 'waits'> => ({
  busy: id === current,
  waits: current !== null && id !== current,
});

/** What the details offer for an item. What is missing is not shown. */
export interface ItemOffers {
  /** Opens a file in its own program. */
  readonly open?: Offer;
  readonly download?: Offer;
  /** The one thing to do with an item that is not a file. */
  readonly action?: Offer & { readonly label: string };
  /** Hands a file to the chat. */
  readonly discuss?: Offer;
  readonly preview?: {
    readonly previewable: boolean;
    readonly entry: PreviewEntry;
    readonly onLoad: () => void;
    /** The loaded file turns out to be one that cannot be shown. */
    readonly onProblem: (reason: PreviewReason) => void;
    /** Shows the file on a page of its own. */
    readonly onFullscreen: () => void;
  };
}

/** There is a preview, and nobody has it yet. */
export const canLoad = (preview: ItemOffers['preview']): boolean =>
  preview?.previewable === true && preview.entry.state !== 'done';
