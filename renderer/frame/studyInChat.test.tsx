/*
 * Plays handing a study topic to the chat through a real Navigation, with the chat and the
 * conflict dialog both drawn from its watched state. A draft may replace an empty field or an
 * earlier untouched draft at once. Once the field holds words of one's own, the dialog has to
 * settle it.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ChatGptView } from '../chat/ChatGptView';
import { button, field, renderChat } from '../chat/testing/renderChat';
import { useWatched } from '../kit/watched';
import { Navigation } from './Navigation';
import { StudyConflictDialog } from './StudyConflictDialog';

/** The chat as the frame draws it, with the question before a study draft. */
function Chat({ navigation }: { readonly navigation: Navigation }) {
  const { current, attach, attachComing, study, studyConflict } = useWatched(navigation.state);
  return (
    <>
      <ChatGptView
        active={current === 'chatgpt'}
        attachRequest={attach}
        attachComing={attachComing}
        studyRequest={study}
        onDraft={navigation.followChatDraft}
        onShow={navigation.show}
      />
      <StudyConflictDialog open={studyConflict !== null} onSettle={navigation.settleStudy} />
    </>
  );
}

test('what is learned today takes the place of a question of one’s own only when one says so', async () => {
  const navigation = new Navigation({ scrollTop: () => 0, scrollToTop: () => undefined });
  renderChat({ screen: <Chat navigation={navigation} /> });
  // The call changes watched state from outside React, so act lets the redraw finish before the
  // next step.
  const learn = (module: string) =>
    act(() =>
      navigation.studyInChat({
        generation: 1,
        handoff: { source: 'today', context: { module, day: null, topics: [] } },
      }),
    );
  // This one element serves to the end, so the field has to stay mounted while drafts come and go.
  const question = await field();
  learn('Netze');
  await screen.findByDisplayValue(/im Modul „Netze“/);
  await waitFor(() => expect(question).toHaveFocus());
  // Nothing of one's own was written yet.
  learn('Linux');
  await screen.findByDisplayValue(/im Modul „Linux“/);

  // From here on the field no longer holds an untouched draft, so each further request has to ask.
  await userEvent.fill(question, 'Mein eigener Satz');
  // Both answers keep the text. The second round also shows that a settled request does not keep
  // the next one from asking.
  for (const answer of ['Abbrechen', 'Meine Frage behalten']) {
    learn('Netze');
    await userEvent.click(await button(answer));
    expect(question).toHaveValue('Mein eigener Satz');
  }
  learn('Netze');
  await userEvent.click(await button('Ersetzen'));
  await screen.findByDisplayValue(/im Modul „Netze“/);
});
