/*
 * Opens the kit's two ready-made dialogs and three toasts at the press of a button. One state says
 * which dialog is open, and every way out of either leads to the same close function. Nothing real
 * happens: confirming the deletion only closes the question.
 */
import { useState } from 'react';
import { ActionButton } from '../ActionButton';
import { ConfirmDialog } from '../ConfirmDialog';
import { HighlightList } from '../HighlightList';
import { NoticeDialog } from '../NoticeDialog';
import { Section } from '../Section';
import { useTexts } from '../texts/texts';
import { useToast } from '../useToast';

export function Dialogs() {
  const t = useTexts();
  // Toasts are not drawn by this component. They need a ToastViewport on the page, which main.tsx
  // puts beside the gallery.
  const toast = useToast();
  // One value for both dialogs rules out that they are open together. With 'notice' the first
  // comparison below is false and the second true; with null both are false.
  const [open, setOpen] = useState<'confirm' | 'notice' | null>(null);
  // Serves as confirm, cancel and done alike, and as the action of a toast, where it also closes a
  // dialog that is still open.
  const close = () => setOpen(null);
  // Three kinds at once, to see them stacked. The progress stays at 0.3, since nothing here
  // reports any further; the other two are given no duration, so there is time to look at them.
  const showToasts = () => {
    toast.progress(t('mail.reading'), { key: 'reading', progress: 0.3 });
    toast.success(t('chatgpt.copied'), { duration: null, action: { label: t('common.open'), onClick: close } });
    toast.error(t('mail.refreshFailed'), { duration: null, detail: t('errors.offline') });
  };
  return (
    <Section title="ConfirmDialog, NoticeDialog, useToast">
      <div className="gallery-line">
        <ActionButton type="button" onClick={() => setOpen('confirm')}>
          ConfirmDialog
        </ActionButton>
        <ActionButton type="button" onClick={() => setOpen('notice')}>
          NoticeDialog
        </ActionButton>
        <ActionButton type="button" onClick={showToasts}>
          useToast
        </ActionButton>
      </div>
      <ConfirmDialog
        open={open === 'confirm'}
        icon="trash"
        tone="danger"
        title={t('deleteData.title')}
        confirmLabel={t('deleteData.confirm')}
        onConfirm={close}
        onCancel={close}
      >
        <p>{t('deleteData.intro')}</p>
        <ul>
          <li>{t('deleteData.signIn')}</li>
          <li>{t('deleteData.schedule')}</li>
          <li>{t('deleteData.memory')}</li>
        </ul>
        <p>
          <strong>{t('deleteData.irreversible')}</strong>
        </p>
      </ConfirmDialog>
      <NoticeDialog
        open={open === 'notice'}
        mark="sparkles"
        title={t('changelog.title', { version: '2.7.1' })}
        lead={t('changelog.lead')}
        doneLabel={t('changelog.done')}
        onClose={close}
      >
        <HighlightList
          release={{
            version: '2.7.1',
            highlights: [
              { key: 'v271.appearance', icon: 'palette', tint: 'amber' },
              { key: 'v271.outlook', icon: 'mail', tint: 'blue' },
            ],
          }}
        />
      </NoticeDialog>
    </Section>
  );
}
