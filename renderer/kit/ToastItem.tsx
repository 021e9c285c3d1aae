import { useEffect, useLayoutEffect, useRef, useState, type FocusEvent } from 'react';
import { ActionButton } from './ActionButton';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import type { IconName } from './icons';
import { Spinner } from './Spinner';
import { useTexts } from './texts/texts';
import './ToastItem.css';
import type { Toast, ToastTone } from './toastStore';
import { useToast } from './useToast';

const looks: Readonly<Record<ToastTone, { readonly staysMs: number | null; readonly icon: IconName | null }>> = {
  success: { staysMs: 4_000, icon: 'check' },
  info: { staysMs: 6_000, icon: 'info' },
  error: { staysMs: 10_000, icon: 'alert' },
  progress: { staysMs: null, icon: null },
};

const filled = (progress: number) => `${Math.round(Math.min(1, Math.max(0, progress)) * 100)}%`;

interface ToastItemProps {
  readonly toast: Toast;
  /** It goes, and the focus stood in it. */
  readonly onFocusLost: () => void;
}

/** One toast. It leaves by itself, but not while someone points at it or works on its button. */
export function ToastItem({ toast, onFocusLost }: ToastItemProps) {
  const t = useTexts();
  const { dismiss } = useToast();
  const [pointed, setPointed] = useState(false);
  const [focused, setFocused] = useState(false);
  const { id, revision, leaving = false, action, progress } = toast;
  const { staysMs, icon } = looks[toast.tone];
  const duration = toast.duration === undefined ? staysMs : toast.duration;
  const worked = focused && action !== undefined;
  const box = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (leaving || duration === null) return;
    // Nobody tells a toast that it was moved away from under the pointer, or that its button has gone with the focus.
    const isHeld = () =>
      (pointed && box.current?.matches(':hover')) || (worked && box.current?.contains(document.activeElement));
    const wait = () => setTimeout(() => (isHeld() ? (timer = wait()) : dismiss(id)), duration);
    let timer = wait();
    return () => clearTimeout(timer);
  }, [pointed, worked, leaving, duration, id, revision, dismiss]);

  useLayoutEffect(() => {
    const shown = box.current;
    return () => {
      if (shown?.contains(document.activeElement)) onFocusLost();
    };
  }, [onFocusLost]);

  const blurred = (event: FocusEvent<HTMLElement>) => {
    if (!event.currentTarget.contains(event.relatedTarget)) setFocused(false);
  };

  return (
    <div
      ref={box}
      className="toast"
      data-tone={toast.tone}
      data-leaving={leaving || undefined}
      role={toast.tone === 'error' ? 'alert' : 'status'}
      // Not as it enters: a toast that comes up under a pointer at rest has nobody pointing at it.
      onPointerMove={() => setPointed(true)}
      onPointerLeave={() => setPointed(false)}
      onFocus={() => setFocused(true)}
      onBlur={blurred}
    >
      {icon ? <Icon name={icon} /> : <Spinner />}
      <div className="toast-content">
        <div className="toast-text">
          <strong>{toast.text}</strong>
          {toast.detail && <p>{toast.detail}</p>}
        </div>
        {action && (
          <ActionButton
            type="button"
            className="btn-sm"
            disabled={action.disabled}
            // Whoever presses twice means it once. The button stays, so that the second press meets nothing below it.
            onClick={leaving ? undefined : action.onClick}
          >
            {action.label}
          </ActionButton>
        )}
      </div>
      <IconButton icon="close" size="sm" label={t('toasts.dismiss')} onClick={() => dismiss(id)} />
      {progress !== undefined && (
        <span className="toast-bar">
          <i style={{ width: filled(progress) }} />
        </span>
      )}
    </div>
  );
}
