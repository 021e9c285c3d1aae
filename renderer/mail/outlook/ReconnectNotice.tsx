import { ActionButton } from '../../kit/ActionButton';
import { Notice } from '../../kit/Notice';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { useOutlook, useOutlookStore } from '../../workspace/outlookStore';

interface ReconnectNoticeProps {
  readonly className?: string | undefined;
  /** Takes the focus from the button that connects: the next one in its place gives the sign-in up. */
  readonly onPressed?: () => void;
}

/** Says why the mailbox cannot be reached, and connects it again. Nothing while it is connected. */
export function ReconnectNotice({ className, onPressed }: ReconnectNoticeProps) {
  const t = useTexts();
  const store = useOutlookStore();
  const { state, account, refusedOther } = useOutlook();
  if (state === 'connected') return null;
  const connecting = state === 'connecting';
  return (
    <Notice
      tone={connecting ? 'info' : 'warning'}
      icon={connecting ? 'info' : 'lock'}
      className={className}
      action={
        connecting ? (
          <ActionButton
            type="button"
            className="btn-sm"
            // The second press of a double click was meant for the button that connects.
            onClick={({ detail }) => {
              if (detail < 2) void store.giveUpOutlook();
              else onPressed?.();
            }}
          >
            {t('common.cancel')}
          </ActionButton>
        ) : (
          <ActionButton
            type="button"
            // Without a network, it is not the sign-in that is missing.
            className={state === 'offline' ? 'btn-sm' : 'btn-primary btn-sm'}
            onClick={() => {
              void store.connectOutlook();
              onPressed?.();
            }}
          >
            {t('outlook.reconnect')}
          </ActionButton>
        )
      }
    >
      {connecting && <Spinner />}
      {t(`outlook.state.${state}`)}
      {refusedOther && ` ${t('outlook.refusedOther', { address: account?.address ?? '' })}`}
    </Notice>
  );
}
