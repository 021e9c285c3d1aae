import type { ContextMenuParams } from 'electron';
import type { MenuPlace } from '../inside/messages';

type Told = Pick<
  ContextMenuParams,
  'x' | 'y' | 'isEditable' | 'misspelledWord' | 'dictionarySuggestions' | 'menuSourceType'
> & { readonly editFlags: Pick<Electron.EditFlags, 'canCut' | 'canCopy' | 'canPaste'> };

/** What the app hears of the place. Nobody checks the spelling here: a test that needs a word says so itself. */
export const menuParams = ({ isEditable, isSecret, isSelected, x, y }: MenuPlace): Told => ({
  x,
  y,
  isEditable,
  misspelledWord: '',
  dictionarySuggestions: [],
  menuSourceType: 'mouse',
  editFlags: {
    canCut: isEditable && isSelected && !isSecret,
    canCopy: isSelected && !isSecret,
    canPaste: isEditable,
  },
});
