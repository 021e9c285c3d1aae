/*
 * Draws the buttons to the question before and the one after, with an optional note between them.
 * It keeps no state: labels, locks and handlers come from the caller.
 */
import type { ReactNode } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Icon } from '../../kit/Icon';

interface QuestionStep {
  readonly label: string;
  readonly disabled: boolean;
  readonly onClick: () => void;
}

/**
 * `busy` only reaches the icon of the next button; a step under way blocks no clicks unless
 * `disabled` is set as well.
 */
interface QuestionStepsProps {
  readonly previous: QuestionStep;
  readonly next: QuestionStep;
  /** Stands between both. */
  readonly note?: ReactNode;
  /** A step is under way. */
  readonly busy?: boolean;
}

/** The ways to the questions before and after. */
export const QuestionSteps = ({ previous, next, note, busy = false }: QuestionStepsProps) => (
  <>
    <ActionButton type="button" disabled={previous.disabled} onClick={previous.onClick}>
      <Icon name="back" />
      {previous.label}
    </ActionButton>
    {note}
    <ActionButton type="button" className="btn-primary" disabled={next.disabled} onClick={next.onClick}>
      {next.label}
      <BusyIcon busy={busy} icon="arrow" />
    </ActionButton>
  </>
);
