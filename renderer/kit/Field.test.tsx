/*
 * Checks the single-line and multi-line text fields: who owns the value, what reaches the native
 * control, and where the name comes from. The tests look fields up by accessible name, so a field
 * that loses its name already fails at the lookup. One test goes through refs instead, to read
 * classes and properties from the native elements.
 */
import { screen } from '@testing-library/react';
import { createRef, useState } from 'react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ProductTextArea } from './ProductTextArea';
import { ProductTextInput } from './ProductTextInput';
import { renderInWindow } from './testing/renderInWindow';

test('a field without a value of its caller keeps what is typed', async () => {
  renderInWindow(<ProductTextInput label="Tage" defaultValue={5} />);
  const field = screen.getByRole('textbox', { name: 'Tage' });
  expect(field).toHaveValue('5');
  await userEvent.fill(field, '12');
  expect(field).toHaveValue('12');
});

test('a field with a value shows that value, whatever is typed', async () => {
  function Capitals() {
    const [text, setText] = useState('A');
    return (
      <>
        <ProductTextInput label="Fest" value="fest" />
        <ProductTextInput label="Groß" value={text} onChange={(event) => setText(event.target.value.toUpperCase())} />
      </>
    );
  }
  renderInWindow(<Capitals />);
  // With a value and no onChange, React puts the old value back after the key, so the x leaves no
  // trace.
  await userEvent.type(screen.getByRole('textbox', { name: 'Fest' }), 'x');
  expect(screen.getByRole('textbox', { name: 'Fest' })).toHaveValue('fest');
  // Each key passes through the caller's state: b makes "Ab", stored as "AB", and c then ends at
  // "ABC".
  await userEvent.type(screen.getByRole('textbox', { name: 'Groß' }), 'bc');
  expect(screen.getByRole('textbox', { name: 'Groß' })).toHaveValue('ABC');
});

test('a field hands its caller the native control, with the limit as it stands', () => {
  const input = createRef<HTMLInputElement>();
  const area = createRef<HTMLTextAreaElement>();
  const fields = (limit?: number) => (
    <>
      <ProductTextInput ref={input} label="Betreff" className="recipient-input" maxLength={limit} required />
      <ProductTextArea ref={area} label="Text" className="compose-message" showLabel />
    </>
  );
  const { show } = renderInWindow(fields(40));
  expect(input.current).toHaveClass('recipient-input');
  expect(input.current?.closest('.product-recipient-field')).not.toBeNull();
  expect(input.current).toHaveProperty('maxLength', 40);
  expect(input.current).toBeRequired();
  expect(area.current).toBe(screen.getByLabelText('Text'));
  expect(area.current?.closest('.compose-message-field')).not.toBeNull();
  // Rendered again without a limit, the attribute must go: a native input without maxlength
  // reports -1, so a leftover 40 would show here.
  show(fields());
  expect(input.current).toHaveProperty('maxLength', -1);
});

// Each row leaves out the source that won in the row before, so the next one in rank has to supply
// the name.
test.each([
  [<ProductTextInput key="f" label="Name" aria-label="x" placeholder="y" />, 'Name'],
  [<ProductTextInput key="f" aria-label="Suche" placeholder="y" />, 'Suche'],
  [<ProductTextArea key="f" placeholder="Nachricht schreiben" />, 'Nachricht schreiben'],
])('a field is named by label, aria-label or placeholder, in this order', (field, name) => {
  renderInWindow(field);
  expect(screen.getByRole('textbox', { name })).toBeVisible();
});
