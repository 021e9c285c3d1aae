/** What takes letters; a radio button or a checkbox leaves the window's keys alone. */
export const textFields =
  'input:not([type="radio"], [type="checkbox"]), textarea, [role="textbox"], [contenteditable]:not([contenteditable="false"])';
