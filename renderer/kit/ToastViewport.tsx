import { PortalMountNodeProvider } from '@fluentui/react-components';
import { useCallback, useLayoutEffect, useRef, useState, useSyncExternalStore, type FocusEvent } from 'react';
import { createPortal } from 'react-dom';
import { onDialogsChanged, topmostDialog } from './page/dialogs';
import { followToastLift } from './page/toastLift';
import { useTexts } from './texts/texts';
import { ToastItem } from './ToastItem';
import './ToastViewport.css';
import { useToast } from './useToast';

function place(box: HTMLElement, home: HTMLElement): void {
  const target = topmostDialog() ?? home;
  if (box.parentElement === target) return;
  // Moved, not made anew: its timers, its focus and its motion go on.
  if (box.isConnected) target.moveBefore(box, null);
  else target.append(box);
  // A popover lies above what opened before it, so it opens again.
  const region = box.querySelector<HTMLElement>('.toast-viewport');
  region?.hidePopover();
  region?.showPopover();
}

/** A toast that had the focus gives it back, when it goes, to where it was before it came to the toasts. */
function useFocusBefore() {
  const before = useRef<HTMLElement | null>(null);
  const entered = ({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
    if (relatedTarget instanceof HTMLElement && !currentTarget.contains(relatedTarget)) before.current = relatedTarget;
  };
  const left = ({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
    // Whoever goes to another window comes back to the toast.
    if (document.hasFocus() && !currentTarget.contains(relatedTarget)) before.current = null;
  };
  const giveBack = useCallback(() => {
    const target = before.current;
    // First the toast has to be gone. What it was pressed for may have taken the focus.
    queueMicrotask(() => {
      if (document.activeElement === document.body) target?.focus({ preventScroll: true });
    });
  }, []);
  return { entered, left, giveBack };
}

/**
 * The window's toasts. What lies outside a modal dialog can be neither pressed nor announced, so while one is open
 * the toasts live in the topmost one.
 */
export function ToastViewport() {
  const t = useTexts();
  const store = useToast();
  const toasts = useSyncExternalStore(store.subscribeToasts, store.getToasts);
  const [box] = useState(() => document.createElement('div'));
  const [region, setRegion] = useState<HTMLElement | null>(null);
  const { entered, left, giveBack } = useFocusBefore();

  const settle = useCallback(
    (home: HTMLElement | null) => {
      if (!home) return;
      const follow = () => place(box, home);
      follow();
      const stop = onDialogsChanged(follow);
      return () => {
        stop();
        box.remove();
      };
    },
    [box],
  );

  // What a toast reports is often followed by a press on one of those buttons.
  const anyShown = toasts.length > 0;
  useLayoutEffect(() => {
    if (!region || !anyShown) return;
    return followToastLift(region, (height) => region.style.setProperty('--toast-lift', `${height}px`));
  }, [region, anyShown]);

  return (
    <div className="toast-home" ref={settle}>
      {createPortal(
        <section
          ref={setRegion}
          popover="manual"
          className="toast-viewport"
          aria-label={t('toasts.region')}
          onFocus={entered}
          onBlur={left}
        >
          {region && (
            <PortalMountNodeProvider value={region}>
              {toasts.map((toast) => (
                <ToastItem key={toast.id} toast={toast} onFocusLost={giveBack} />
              ))}
            </PortalMountNodeProvider>
          )}
        </section>,
        box,
      )}
    </div>
  );
}
