/*
 * Checks the push button and the icon button in a real browser, together with the helpers that
 * read look, size and text from what they are given. The first tests call those helpers directly;
 * the later ones render a button and look at its name, its part in a form, its busy state, its
 * focus and its tooltip. Buttons are found by role and accessible name, so a wrong name makes
 * those tests fail as well.
 */
import { screen, waitFor } from '@testing-library/react';
import { describe, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ActionButton } from './ActionButton';
import { actionSize, actionVariant } from './look/actionLook';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import { renderInWindow } from './testing/renderInWindow';
import { textOf } from './texts/textOf';

// Danger wins over primary when both are asked for. The words count by their parts between
// hyphens: "primary-wide" is primary, "primaryish" is not. What matches nothing is secondary.
test.each([
  ['btn btn-danger btn-primary', 'danger'],
  ['is-destructive-now', 'danger'],
  ['km-btn primary', 'primary'],
  ['primary-wide', 'primary'],
  ['primaryish', 'secondary'],
  ['km-btn glass', 'ghost'],
  ['compose-link', 'ghost'],
  ['mail-filter-chip', 'secondary'],
])('the words "%s" make a %s button', (words, variant) => {
  expect(actionVariant(words)).toBe(variant);
});

// Large wins over small regardless of the order of the words, and no word at all means medium.
test('a button that is asked to be small and large is large', () => {
  expect(['btn-sm btn-lg', 'btn-sm', ''].map(actionSize)).toEqual(['large', 'small', 'medium']);
});

// "Seite" and 3 have no blank between them in the content, so the expected text also shows that
// the parts are set apart and the outer blanks dropped. Icons, hidden elements, null and false add
// nothing.
test.each([
  [['Seite', 3, <b key="b"> von 4 </b>], 'Seite 3 von 4'],
  [
    [
      <Icon key="i" name="close" />,
      <span key="s" aria-hidden>
        x
      </span>,
      <svg key="v" />,
      null,
      false,
    ],
    '',
  ],
])('the text of a label leaves out what is only seen', (content, text) => {
  expect(textOf(content)).toBe(text);
});

// The cases go down the order of precedence: label, visible text, tooltip, then the general word.
// The second one has a tooltip too, and the text wins over it.
describe('a button is named by', () => {
  test.each([
    ['its label for assistive technology', <ActionButton aria-label="Mail senden">Senden</ActionButton>, 'Mail senden'],
    ['its text', <ActionButton title="Schickt sie ab">Senden</ActionButton>, 'Senden'],
    [
      'its tooltip when it shows an icon alone',
      <ActionButton title="Schließen (Esc)">
        <Icon name="close" />
      </ActionButton>,
      'Schließen (Esc)',
    ],
    [
      '"Öffnen" when nothing else names it',
      <ActionButton>
        <Icon name="close" />
      </ActionButton>,
      'Öffnen',
    ],
    ['the label of an icon button', <IconButton icon="close" label="Schließen" title="Schließen (Esc)" />, 'Schließen'],
  ])('%s', (_, button, name) => {
    renderInWindow(button);
    expect(screen.getByRole('button', { name })).toBeVisible();
  });
});

test('a button without a type submits its form, an icon button does not', async () => {
  // Holds back the real submit, which would make the browser leave the test page.
  const submit = vi.fn((event: { preventDefault: () => void }) => event.preventDefault());
  renderInWindow(
    <form onSubmit={submit}>
      <IconButton icon="close" label="Leeren" />
      <ActionButton>Senden</ActionButton>
    </form>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Leeren' }));
  expect(submit).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: 'Senden' }));
  expect(submit).toHaveBeenCalledOnce();
});

// Busy is not disabled: the name stays and the press arrives, so a caller that wants no second run
// has to see to it.
test('a busy icon button turns its icon into a spinner and still answers a press', async () => {
  const press = vi.fn();
  renderInWindow(<IconButton icon="refresh" label="Aktualisieren" busy onClick={press} />);
  const button = screen.getByRole('button', { name: 'Aktualisieren' });
  expect(button.querySelector('.icon')).toBeNull();
  expect(button.querySelector('.spinner')).not.toBeNull();
  expect(button).toHaveAttribute('aria-busy', 'true');
  await userEvent.click(button);
  expect(press).toHaveBeenCalledOnce();
});

test('a button that was disabled while it worked has the focus again, unless the person went elsewhere', async () => {
  const form = (disabled: boolean) => (
    <>
      <ActionButton disabled={disabled}>Anmelden</ActionButton>
      <input aria-label="Name" />
    </>
  );
  // `show` renders again in the same place, so `button` remains the same element through all the
  // steps below.
  const { show } = renderInWindow(form(false));
  const button = screen.getByRole('button', { name: 'Anmelden' });
  button.focus();
  show(form(true));
  // Waits until the browser has really taken the focus from the disabled button. Without this the
  // check after enabling could pass although the focus had never been lost.
  await waitFor(() => expect(document.body).toHaveFocus());
  show(form(false));
  expect(button).toHaveFocus();

  // The second round differs in one point: the person clicks into the field while the button is
  // disabled, and enabling it must not pull the focus back.
  show(form(true));
  await userEvent.click(screen.getByLabelText('Name'));
  show(form(false));
  expect(screen.getByLabelText('Name')).toHaveFocus();
});

test('a disabled button tells its reason to the pointer', async () => {
  renderInWindow(
    <ActionButton disabled title="Erst anmelden">
      Senden
    </ActionButton>,
  );
  // The hover is forced past the checks that the browser driver makes on its target. The tooltip
  // may come with a delay, which is why the next line searches until it appears.
  await userEvent.hover(screen.getByRole('button', { name: 'Senden' }), { force: true });
  expect(await screen.findByText('Erst anmelden')).toBeVisible();
});
