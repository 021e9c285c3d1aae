import { useEffect, useState } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';

const thanksMs = 1600;

/** Copies an answer as it was written, in Markdown. */
export function CopyAnswer({ text }: { readonly text: string }) {
  const t = useTexts();
  const [copied, setCopied] = useState(false);
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(false), thanksMs);
    return () => clearTimeout(timer);
  }, [copied]);
  const copy = () => {
    navigator.clipboard.writeText(text).then(
      () => setCopied(true),
      () => undefined,
    );
  };
  return (
    <ActionButton type="button" className="ghost btn-sm" onClick={copy}>
      <Icon name={copied ? 'check' : 'copy'} />
      {t(copied ? 'chatgpt.copied' : 'chatgpt.copy')}
    </ActionButton>
  );
}
