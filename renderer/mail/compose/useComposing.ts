import { useCallback, useRef, useState } from 'react';
import type { IpcResult } from '../../../bridge';
import type { MailContact } from '../../../bridge/contacts';
import { awaitsSignIn } from '../../kit/session/sessionRules';
import { useRetryAfterSignIn } from '../../kit/session/useRetryAfterSignIn';
import type { ComposeDraft } from './drafts';

type Contacts = IpcResult<readonly MailContact[]>;

interface Composing {
  /** The mail that is being written, with a number of its own. */
  readonly open: { readonly key: number; readonly draft: ComposeDraft } | null;
  readonly signature: string | null;
  readonly contacts: Contacts | null;
  /** Begins a mail, unless one is being written: that one is never replaced. */
  readonly write: (draft: ComposeDraft) => void;
  readonly close: () => void;
  readonly loadContacts: () => void;
  /** The settings were saved: the next mail has this signature. */
  readonly takeSignature: (signature: string) => void;
}

/** The mail that is being written, and what every mail needs: the address book and the signature, asked for once. */
export function useComposing(): Composing {
  const [open, setOpen] = useState<Composing['open']>(null);
  const [signature, setSignature] = useState<string | null>(null);
  const [contacts, setContacts] = useState<Contacts | null>(null);
  const asked = useRef({ contacts: false, signature: false, mails: 0 });

  const loadContacts = useCallback(() => {
    asked.current.contacts = true;
    setContacts(null);
    void window.api.getMailContacts().then(setContacts);
  }, []);
  useRetryAfterSignIn(awaitsSignIn(contacts), loadContacts);

  const loadSignature = useCallback(async () => {
    asked.current.signature = true;
    // One that could not be read stands as an empty one.
    setSignature(null);
    const answer = await window.api.getMailSettings();
    // Saved meanwhile, it is known better than this.
    setSignature((known) => known ?? (answer.ok ? answer.data.signature : ''));
    if (!answer.ok) asked.current.signature = false;
  }, []);

  const write = useCallback(
    (draft: ComposeDraft) => {
      setOpen((current) => current ?? { key: ++asked.current.mails, draft });
      if (!asked.current.signature) void loadSignature();
      if (!asked.current.contacts) loadContacts();
    },
    [loadContacts, loadSignature],
  );
  const close = useCallback(() => setOpen(null), []);
  const takeSignature = useCallback((saved: string) => {
    asked.current.signature = true;
    setSignature(saved);
  }, []);
  return { open, signature, contacts, write, close, loadContacts, takeSignature };
}
