import { numberFormat } from '../../kit/texts/formats';
import { Hint } from '../../kit/Hint';
import { useTexts } from '../../kit/texts/texts';
import './PresenceIndicator.css';

/** How many instances of the app are online; the count is null while it is not known. */
export function PresenceIndicator({ online }: { readonly online: number | null }) {
  const t = useTexts();
  const count = online === null ? null : numberFormat().format(online);
  const status =
    online === null || count === null
      ? t('presence.unavailable')
      : t('presence.appsOnline', { count: online, formattedCount: count });
  return (
    <Hint text={count === null ? status : t('presence.tooltip', { status })}>
      <span className="presence" role="status" aria-live="off" aria-label={status}>
        {count !== null && <i />}
        {count === null ? t('presence.unknown') : `${count} ${t('presence.online')}`}
      </span>
    </Hint>
  );
}
