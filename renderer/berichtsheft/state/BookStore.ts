import { translate } from '../../kit/texts/texts';
import { Watched } from '../../kit/watched';
import { weekLabel } from '../reportTexts';
import { edited, openEntry, type BookState, type EditedWeek, type OpenWeek } from './bookState';

/** What is on screen, and how it changes. */
export class BookStore extends Watched<BookState> {
  update(changes: Partial<BookState>): void {
    this.set({ ...this.get(), ...changes });
  }

  /** Whether this reading of a week is still the one on screen. */
  isOpen({ reading }: OpenWeek): boolean {
    return this.get().week?.reading === reading;
  }

  /** Changes the open week; what belongs to a certain one comes to nothing once another is open. */
  changeWeek(change: (week: OpenWeek) => Partial<OpenWeek>, of?: OpenWeek): void {
    const { week } = this.get();
    if (week && (!of || this.isOpen(of))) this.update({ week: { ...week, ...change(week) } });
  }

  /** Changes what the trainee edits, once it is there. */
  edit(change: (content: EditedWeek) => EditedWeek, of?: OpenWeek): void {
    this.changeWeek((week) => {
      const content = edited(week);
      return content ? { content: change(content) } : {};
    }, of);
  }

  /** The open week's name. */
  label(): string {
    return weekLabel(openEntry(this.get()), translate);
  }
}
