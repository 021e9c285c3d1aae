import { useRef } from 'react';
import { Modal } from '../kit/Modal';
import type { HelpArea } from './helpAreas';
import { HelpContent, helpTitleId } from './HelpContent';
import styles from './HelpPanel.module.css';
import { isTour, type TourId } from './tours';

interface HelpPanelProps {
  readonly open: boolean;
  /** What is on screen. */
  readonly area: HelpArea;
  /** The invitation to the community, where there is one. */
  readonly community: string | null;
  readonly onClose: () => void;
  readonly onStartTour: (tour: TourId) => void;
  readonly onOpenChangelog: () => void;
  readonly onOpenTechChat: () => void;
}

/** Where the help leads to. A tour is called by its id. */
export type HelpExit = TourId | 'changelog' | 'techchat';

/** The help for what is on screen, over its right part. */
export function HelpPanel({
  open,
  area,
  community,
  onClose,
  onStartTour,
  onOpenChangelog,
  onOpenTechChat,
}: HelpPanelProps) {
  const dialog = useRef<HTMLDialogElement>(null);
  const closed = (exit: string) => {
    onClose();
    // Only now is nothing over what the person goes on to.
    if (isTour(exit)) onStartTour(exit);
    else if (exit === 'changelog') onOpenChangelog();
    else if (exit === 'techchat') onOpenTechChat();
  };
  return (
    <Modal ref={dialog} open={open} className={styles.panel} labelledBy={helpTitleId} onClose={closed}>
      <HelpContent area={area} community={community} onLeave={(exit) => dialog.current?.close(exit)} />
    </Modal>
  );
}
