import type { ContextMenuParams } from 'electron';
import type { MenuPlace } from '../inside/messages';

type Told = Pick<
  ContextMenuParams,
  'x' | 'y' | 'isEditable' | 'selectionText' | 'misspelledWord' | 'dictionarySuggestions' | 'menuSourceType'
> & { readonly editFlags: Pick<Electron.EditFlags, 'canCut' | 'canCopy' | 'canPaste'> };

/** What the app hears of the place. Nobody checks the spelling here: a test that needs a word says so itself. */
export const menuParams = ({ isEditable, isSecret, selection, x, y }: MenuPlace): Told => ({
  x,
  y,
  isEditable,
  selectionText: isSecret ? '' : selection,
  misspelledWord: '',
  dictionarySuggestions: [],
  menuSourceType: 'mouse',
  editFlags: {
    canCut: isEditable && selection !== '' && !isSecret,
    canCopy: selection !== '' && !isSecret,
    canPaste: isEditable,
  },
});
