import { PortalMountNodeProvider } from '@fluentui/react-components';
import {
  useCallback,
  useContext,
  useRef,
  useState,
  type MouseEvent,
  type ReactNode,
  type Ref,
  type SyntheticEvent,
} from 'react';
import { createPortal } from 'react-dom';
import { classWords } from './classWords';
import { DialogHostContext } from './page/dialogHost';
import { closeDialog, openDialog } from './page/dialogs';
import './Modal.css';

export interface ModalProps {
  readonly open: boolean;
  /** The id of the heading that names the dialog. */
  readonly labelledBy?: string | undefined;
  readonly label?: string | undefined;
  readonly describedBy?: string | undefined;
  readonly className?: string | undefined;
  /** What closes it besides its own buttons: Escape and a click outside ("any"), Escape alone, or nothing. */
  readonly closedBy?: 'any' | 'closerequest' | 'none' | undefined;
  /** Runs once after each closing, with the choice that was given to the dialog's close(), else "". */
  readonly onClose: (choice: string) => void;
  readonly ref?: Ref<HTMLDialogElement> | undefined;
  readonly children: ReactNode;
}

/**
 * A modal dialog, in sight whatever becomes of the screen that opens it. Its content is there only while it is open, and lists and tooltips in it open above it.
 * The dialog itself takes the focus unless something in it has autoFocus.
 */
export function Modal({
  open,
  labelledBy,
  label,
  describedBy,
  className,
  closedBy = 'any',
  onClose,
  ref,
  children,
}: ModalProps) {
  const host = useContext(DialogHostContext);
  const [mount, setMount] = useState<HTMLDialogElement | null>(null);
  const restoreCaret = useRef<() => void>(() => undefined);
  const wasPressed = useRef(false);

  // The content comes after the dialog has opened: only what is on screen can take the focus.
  const show = useCallback((panel: HTMLElement | null) => {
    const dialog = panel?.closest('dialog');
    if (!dialog) return;
    restoreCaret.current = caretOf(document.activeElement);
    wasPressed.current = false;
    openDialog(dialog);
    setMount(dialog);
    return () => {
      setMount(null);
      closeDialog(dialog);
    };
  }, []);

  const closed = (event: SyntheticEvent<HTMLDialogElement>) => {
    // React hands the closing of a dialog inside this one up to here too.
    if (event.target !== event.currentTarget || event.currentTarget.open) return;
    restoreCaret.current();
    onClose(event.currentTarget.returnValue);
  };

  // The second press of a double click was meant for what the first one has opened: it closes nothing, and leaves the
  // focus in the field in which somebody already types.
  const pressed = (event: MouseEvent<HTMLDialogElement>) => {
    const { detail, currentTarget } = event;
    currentTarget.setAttribute('closedby', closedBy === 'any' && detail === 2 ? 'closerequest' : closedBy);
    if (detail === 1) wasPressed.current = true;
    else if (!wasPressed.current) event.preventDefault();
  };

  const dialog = (
    <dialog
      ref={ref}
      className={classWords('dialog', className)}
      aria-labelledby={labelledBy}
      aria-label={label}
      aria-describedby={describedBy}
      closedby={closedBy}
      onMouseDown={pressed}
      onClose={closed}
    >
      {open && (
        // In a `div`, the dialog's header and footer would count as the page's own.
        <section className="dialog-panel" ref={show}>
          {mount && (
            <DialogHostContext value={null}>
              <PortalMountNodeProvider value={mount}>{children}</PortalMountNodeProvider>
            </DialogHostContext>
          )}
        </section>
      )}
    </dialog>
  );
  return host ? createPortal(dialog, host) : dialog;
}

/**
 * A closing dialog gives the focus back while what lies below it cannot be edited yet: a text field then has the focus,
 * but neither its caret nor any letter that is typed. Answers the function that puts the caret back.
 */
function caretOf(field: Element | null): () => void {
  if (!(field instanceof HTMLTextAreaElement || field instanceof HTMLInputElement)) return () => undefined;
  const { selectionStart: start, selectionEnd: end, selectionDirection: direction } = field;
  return () => {
    // Fields of some kinds have no caret.
    if (start !== null && document.activeElement === field) field.setSelectionRange(start, end, direction ?? undefined);
  };
}
