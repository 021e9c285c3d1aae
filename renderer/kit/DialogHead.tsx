import type { ReactNode } from 'react';
import { Badge } from './Badge';
import './DialogHead.css';
import { IconButton } from './IconButton';
import type { IconName } from './icons';
import { useTexts } from './texts/texts';
import type { Tint } from './look/tints';

interface DialogHeadProps {
  /** The heading's id, by which the dialog is named. */
  readonly id: string;
  readonly icon: IconName;
  readonly tint?: Tint | undefined;
  readonly title: ReactNode;
  /** What the dialog is about, in a sentence. */
  readonly lead?: string;
  /** While something runs that closing would not end. */
  readonly closeDisabled?: boolean | undefined;
  readonly onClose: () => void;
}

/** Names a dialog that shows or asks more than a question does, and closes it. */
export function DialogHead({ id, icon, tint = 'blue', title, lead, closeDisabled, onClose }: DialogHeadProps) {
  const t = useTexts();
  return (
    <header className="dialog-head">
      <Badge tint={tint} icon={icon} />
      <div>
        <h2 id={id}>{title}</h2>
        {lead !== undefined && <p>{lead}</p>}
      </div>
      <IconButton
        icon="close"
        label={t('common.close')}
        title={t('common.closeHint')}
        disabled={closeDisabled}
        onClick={onClose}
      />
    </header>
  );
}
