/*
 * Puts a message, an optional detail and a retry button into an error notice. The error tone gives
 * the notice its alert role, and the button does nothing but call the caller's onRetry.
 */
import { ActionButton } from './ActionButton';
import { Notice } from './Notice';
import { useTexts } from './texts/texts';

interface InlineErrorProps {
  readonly className?: string | undefined;
  readonly text: string;
  readonly detail?: string | undefined;
  readonly onRetry: () => void;
}

/** A failure in one line, beside what is known. */
export function InlineError({ className, text, detail, onRetry }: InlineErrorProps) {
  const t = useTexts();
  const retry = (
    <ActionButton type="button" className="btn-sm" onClick={onRetry}>
      {t('common.retry')}
    </ActionButton>
  );
  return (
    <Notice tone="error" icon="alert" className={className} action={retry}>
      <strong>{text}</strong> {detail}
    </Notice>
  );
}
