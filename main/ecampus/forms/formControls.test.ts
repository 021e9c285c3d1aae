/*
 * Checks which controls are read out of a form and what would be posted from them, and that a form
 * which may send something else is reported as unexpected.
 */
import { expect, test } from 'vitest';
import { readPage } from '../page';
import { formBody, formControls, sentControls } from './formControls';

/**
 * What is passed as around comes after the form's end tag, so it belongs to the form only through
 * a form attribute.
 */
async function read(inside: string, around = ''): Promise<ReturnType<typeof formControls>> {
  const page = await readPage(`<body><form id="taForm">${inside}</form>${around}`);
  const form = page.first('form');
  if (!form) throw new Error('There is no form.');
  return formControls(page, form);
}

test('a form sends what a browser would', async () => {
  const { controls, unexpected } = await read(`
    <input type="hidden" name="formtimestamp" value="1798626505">
    <input type="radio" name="answer" value="0"><input type="RADIO" name="answer" value="1" checked>
    <input type="checkbox" name="keep" checked><input type="checkbox" name="drop">
    <input name="plain"><input value="nameless"><input name="off" value="1" disabled>
    <input type="submit" name="cmd[save]" value="Save"><input type="image" name="map"><button name="cmd[go]">Go</button>
    <select name="choice"><option>first</option><option value="b" selected>second</option></select>
    <select name="other"><option> the  first </option><option>second</option></select>
    <textarea name="text">one &amp; two</textarea>`);
  expect(unexpected).toEqual([]);
  // An unticked box is still read as a control; it is left out only when the form is sent.
  expect(controls.map(({ name }) => name)).toContain('drop');
  // A ticked box without a value sends "on", a select without a selected option its first one, and
  // an option without a value its text with the blanks folded.
  expect(formBody(sentControls(controls).map(({ name, value }) => [name, value]))).toBe(
    'formtimestamp=1798626505&answer=1&keep=on&plain=&choice=b&other=the+first&text=one+%26+two',
  );
});

// Two selected options count like "multiple": either way more than one value could go out.
test.each([
  ['', '<input name="far" form="taForm">', 'a control outside the form'],
  ['<select name="a" multiple><option>1</option></select>', '', 'a select'],
  ['<select name="a"><option selected>1</option><option selected>2</option></select>', '', 'a select'],
  ['<input type="file" name="a">', '', 'a file input'],
])('a form with %s%s is not the one it seems', async (inside, around, what) => {
  expect((await read(inside, around)).unexpected).toEqual([what]);
});
