import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Modal } from '../kit/Modal';
import type { TourResult } from './firstUse';
import styles from './GuidedTour.module.css';
import { stepsOnScreen } from './onScreen';
import { TourSteps, tourTextId, tourTitleId } from './TourSteps';
import { tours, type TourId } from './tours';

interface GuidedTourProps {
  readonly tour: TourId;
  /** Runs once. */
  readonly onEnd: (result: TourResult) => void;
}

/** Leads through the elements of the window, one at a time. It only looks: it opens, loads and changes nothing. */
export function GuidedTour({ tour, onEnd }: GuidedTourProps) {
  // What comes on screen later is no part of this tour.
  const [steps] = useState(() => stepsOnScreen(tour));
  const dialog = useRef<HTMLDialogElement>(null);
  const isEmpty = steps.length === 0;

  const skipped = useEffectEvent(() => onEnd('skipped'));
  useEffect(() => {
    if (isEmpty) skipped();
  }, [isEmpty]);

  if (isEmpty) return null;
  return (
    <Modal
      ref={dialog}
      open
      className={styles.tour}
      labelledBy={tourTitleId}
      describedBy={tourTextId}
      closedBy="closerequest"
      onClose={(result) => onEnd(result === 'completed' ? 'completed' : 'skipped')}
    >
      <TourSteps name={tours[tour].name} steps={steps} onEnd={(result) => dialog.current?.close(result)} />
    </Modal>
  );
}
