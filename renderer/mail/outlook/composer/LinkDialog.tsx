import { useId, useRef, useState } from 'react';
import { ActionButton } from '../../../kit/ActionButton';
import { Modal } from '../../../kit/Modal';
import { ProductTextInput } from '../../../kit/ProductTextInput';
import { useTexts } from '../../../kit/texts/texts';
import { safeMailLink } from '../safeEditorHtml';
import styles from './OutlookComposer.module.css';

interface LinkDialogProps {
  readonly open: boolean;
  /** With a safe address, or null when the person thought better of it. */
  readonly onDone: (address: string | null) => void;
}

/** Asks where a link leads. */
export function LinkDialog({ open, onDone }: LinkDialogProps) {
  const dialog = useRef<HTMLDialogElement>(null);
  const heading = useId();
  return (
    <Modal
      open={open}
      ref={dialog}
      labelledBy={heading}
      className={styles.linkDialog}
      onClose={(address) => onDone(address === '' ? null : address)}
    >
      <LinkForm heading={heading} onAnswer={(address) => dialog.current?.close(address)} />
    </Modal>
  );
}

interface LinkFormProps {
  readonly heading: string;
  readonly onAnswer: (address: string) => void;
}

function LinkForm({ heading, onAnswer }: LinkFormProps) {
  const t = useTexts();
  const problem = useId();
  const [address, setAddress] = useState('https://');
  const [refused, setRefused] = useState(false);
  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        // React would hand it to the form of whatever is around the dialog.
        event.stopPropagation();
        if (safeMailLink(address) === undefined) setRefused(true);
        else onAnswer(address);
      }}
    >
      <div className="dialog-body">
        <div>
          <h2 id={heading}>{t('outlook.linkPrompt')}</h2>
          <ProductTextInput
            autoFocus
            type="url"
            label={t('outlook.linkPrompt')}
            value={address}
            spellCheck={false}
            aria-invalid={refused}
            aria-describedby={refused ? problem : undefined}
            onFocus={(event) => event.currentTarget.select()}
            onChange={(event) => {
              setAddress(event.target.value);
              setRefused(false);
            }}
          />
          {refused && (
            <p id={problem} role="alert" className={styles.problem}>
              {t('outlook.httpsOnly')}
            </p>
          )}
        </div>
      </div>
      <footer>
        <ActionButton type="button" onClick={() => onAnswer('')}>
          {t('common.cancel')}
        </ActionButton>
        <ActionButton className="btn-primary">{t('outlook.link')}</ActionButton>
      </footer>
    </form>
  );
}
