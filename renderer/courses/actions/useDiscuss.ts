import { useState } from 'react';
import type { ZuzChatFile } from '../../../bridge/chat';
import type { RepositoryItem } from '../../../bridge/courses';
import { errorText } from '../../kit/texts/errorText';
import { useTexts } from '../../kit/texts/texts';
import { useSessionGeneration } from '../../kit/session/useSessionGeneration';
import { useToast } from '../../kit/useToast';
import { useSnapshots } from '../../workspace/useSnapshots';
import { turnOf, type ItemOffers } from '../details/itemOffers';
import { fileExtension } from '../model/fileKind';

/** Hands a file to the chat, where the chat takes one of its type. */
export function useDiscuss(
  onDiscuss: (fetching: Promise<ZuzChatFile | null>) => void,
): (item: RepositoryItem) => Pick<ItemOffers, 'discuss'> {
  const t = useTexts();
  const toasts = useToast();
  const generation = useSessionGeneration();
  const accepted = useSnapshots()?.account?.zuzChatExtensions ?? [];
  const [preparing, setPreparing] = useState<string | null>(null);

  const discuss = async ({ id, title }: RepositoryItem) => {
    if (preparing !== null) return;
    setPreparing(id);
    const toast = toasts.progress(t('courses.discussPreparingTitle', { title }));
    const fetching = window.api.discussCourseFile(id, generation);
    onDiscuss(fetching.then((fetched) => (fetched.ok ? fetched.data : null)));
    const answer = await fetching;
    setPreparing(null);
    if (answer.ok) toasts.dismiss(toast);
    else {
      toasts.update(toast, { tone: 'error', text: t('courses.discussFailed', { title }), detail: errorText(answer) });
    }
  };

  return (item) =>
    item.type === 'file' && item.downloadUrl && accepted.includes(fileExtension(item) ?? '')
      ? { discuss: { ...turnOf(item, preparing), onClick: () => void discuss(item) } }
      : {};
}
