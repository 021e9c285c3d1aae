/*
 * Shows the mailbox once an account is known, and the connection form until then.
 */
import { useOutlook } from '../../workspace/outlookStore';
import { OutlookConnection } from './OutlookConnection';
import { OutlookMailbox } from './OutlookMailbox';
import styles from './OutlookMailbox.module.css';

interface OutlookViewProps {
  readonly active: boolean;
  readonly actionsPlace: HTMLElement | null;
}

/** The connected mailbox, or the way to connect one. */
export function OutlookView({ active, actionsPlace }: OutlookViewProps) {
  const { account } = useOutlook();
  if (!account) {
    return (
      <div className={styles.unconnected}>
        <OutlookConnection />
      </div>
    );
  }
  // The key gives another account a fresh mailbox, with no state from the last one. An inactive
  // view gets no place for its buttons, so they leave the shared bar.
  return (
    <OutlookMailbox
      key={account.id}
      active={active}
      address={account.address}
      actionsPlace={active ? actionsPlace : null}
    />
  );
}
