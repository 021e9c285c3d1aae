import { focusHeading } from '../../kit/page/focusHeading';

/** The id of the question field. */
export const questionId = 'chat-input';

const question = (): HTMLTextAreaElement | null => document.querySelector<HTMLTextAreaElement>(`#${questionId}`);
const inSidebar = (selector: string): HTMLElement | null =>
  document.querySelector<HTMLElement>(`.chat-sidebar ${selector}`);

/** Leads the keyboard to the question field and to the buttons of the list, once they are drawn. */
export class Focus {
  #questionWanted = false;

  /** To the end of what is written; while there is no field yet, as soon as there is one. */
  toQuestion(): void {
    this.#questionWanted = true;
    requestAnimationFrame(() => this.#focusQuestion());
  }

  questionShown(): void {
    if (this.#questionWanted) this.toQuestion();
  }

  /** What was pressed may be gone by now. Then the question comes next, unless the person has gone elsewhere. */
  goOn(): void {
    this.#unlessElsewhere(() => {
      if (!this.#focusQuestion()) focusHeading();
    });
  }

  /** To a conversation's row, or to the question field when it has none, unless the person has gone elsewhere. */
  toChat(id: string | undefined): void {
    this.#unlessElsewhere(() => {
      const row = id === undefined ? null : inSidebar(`[data-chat="${id}"]`);
      if (row) row.focus();
      else this.#focusQuestion();
    });
  }

  /** Into the list, which lies over everything else, or back to the button that opened it. */
  toList(open: boolean): void {
    requestAnimationFrame(() => {
      const target = open ? inSidebar(':is(input, [data-chat])') : document.querySelector<HTMLElement>('.chat-to-list');
      target?.focus();
    });
  }

  /** Back to the button that asked whether to delete a conversation, or "all". */
  readonly toDeleteButton = (id: string): void => {
    requestAnimationFrame(() => inSidebar(`[data-delete="${id}"]`)?.focus());
  };

  /** Looks and leads in the same frame: by the next one the person may be writing somewhere else. */
  #unlessElsewhere(lead: () => void): void {
    requestAnimationFrame(() => {
      if (document.activeElement === document.body) lead();
    });
  }

  /** Whether there is a field. */
  #focusQuestion(): boolean {
    const field = question();
    if (!field) return false;
    this.#questionWanted = false;
    field.focus({ preventScroll: true });
    field.setSelectionRange(field.value.length, field.value.length);
    return true;
  }
}
