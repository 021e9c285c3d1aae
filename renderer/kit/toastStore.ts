export type ToastTone = 'success' | 'info' | 'error' | 'progress';

interface ToastAction {
  readonly label: string;
  readonly onClick: () => void;
  readonly disabled?: boolean | undefined;
}

interface ToastDetails {
  readonly tone?: ToastTone | undefined;
  /** A second line. */
  readonly detail?: string | undefined;
  readonly action?: ToastAction | undefined;
  /** How much is done, from 0 to 1. */
  readonly progress?: number | undefined;
  /** Milliseconds until it leaves by itself; null: it stays. By default the tone decides. */
  readonly duration?: number | null | undefined;
}

export interface ToastOptions extends ToastDetails {
  /** A second toast with the same key takes the place of the first. */
  readonly key?: string | undefined;
}

export interface ToastChanges extends ToastDetails {
  readonly text?: string | undefined;
}

export interface Toast extends ToastDetails {
  readonly id: string;
  readonly text: string;
  readonly tone: ToastTone;
  /** Rises with every change. */
  readonly revision: number;
  readonly leaving?: boolean;
}

type TextOptions = Omit<ToastOptions, 'tone'>;

const most = 4;
export const leaveMs = 180;

/** Makes room for a new toast; what still runs keeps its place. */
function trimmed(toasts: readonly Toast[]): readonly Toast[] {
  if (toasts.length <= most) return toasts;
  const oldest = toasts.find((toast) => toast.tone !== 'progress');
  return toasts.filter((toast) => toast !== oldest);
}

/** The window's short messages, oldest first. */
export class ToastStore {
  private toasts: readonly Toast[] = [];
  private readonly listeners = new Set<() => void>();
  private made = 0;

  readonly getToasts = (): readonly Toast[] => this.toasts;

  readonly subscribeToasts = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  /** Shows a toast and answers its id. */
  readonly show = (text: string, { key, ...details }: ToastOptions = {}): string => {
    const id = key === undefined ? `toast-${++this.made}` : `key-${key}`;
    const shown = this.toasts.find((toast) => toast.id === id);
    const fresh: Toast = { ...details, id, text, tone: details.tone ?? 'info', revision: 0 };
    if (!shown) this.set(trimmed([...this.toasts, fresh]));
    else if (shown.leaving) this.replace(shown, fresh);
    else this.update(id, { ...details, text });
    return id;
  };

  readonly success = (text: string, options?: TextOptions) => this.show(text, { ...options, tone: 'success' });
  readonly error = (text: string, options?: TextOptions) => this.show(text, { ...options, tone: 'error' });
  readonly info = (text: string, options?: TextOptions) => this.show(text, { ...options, tone: 'info' });
  readonly progress = (text: string, options?: TextOptions) => this.show(text, { ...options, tone: 'progress' });

  /** Changes a toast that is still there; details that are given as undefined go. */
  readonly update = (id: string, changes: ToastChanges): void => {
    const toast = this.toasts.find((one) => one.id === id);
    if (!toast) return;
    this.replace(toast, {
      ...toast,
      ...changes,
      text: changes.text ?? toast.text,
      tone: changes.tone ?? toast.tone,
      revision: toast.revision + 1,
    });
  };

  readonly dismiss = (id: string): void => {
    const toast = this.toasts.find((one) => one.id === id);
    if (!toast || toast.leaving) return;
    this.replace(toast, { ...toast, leaving: true });
    setTimeout(() => {
      // A new toast with the same key may have taken its place.
      this.set(this.toasts.filter((one) => one.id !== id || !one.leaving));
    }, leaveMs);
  };

  readonly dismissAll = (keep: (id: string) => boolean = () => false): void => {
    for (const { id } of this.toasts) if (!keep(id)) this.dismiss(id);
  };

  private replace(old: Toast, toast: Toast): void {
    this.set(this.toasts.map((one) => (one === old ? toast : one)));
  }

  private set(toasts: readonly Toast[]): void {
    this.toasts = toasts;
    for (const listener of this.listeners) listener();
  }
}
