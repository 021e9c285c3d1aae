import { translate } from '../../kit/texts/texts';
import { Watched } from '../../kit/watched';
import { weekLabel } from '../reportTexts';
import { edited, openEntry, takenOver, withSeen, type BookState, type EditedWeek, type OpenWeek } from './bookState';

/** What is on screen, and how it changes. */
export class BookStore extends Watched<BookState> {
  override set(state: BookState): void {
    super.set(withSeen(state));
  }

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

  /** The same with what the platform has: the days that this changes are seen before they are handed in. */
  takeOver(change: (content: EditedWeek) => EditedWeek, of: OpenWeek): void {
    const content = edited(this.get().week);
    if (content && this.isOpen(of)) this.set(takenOver(this.get(), change(content)));
  }

  /** The open week's name. */
  label(): string {
    return weekLabel(openEntry(this.get()), translate);
  }
}
