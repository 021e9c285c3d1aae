/*
 * Finds the chosen item and decides whether its panel lies beside the list or over it as a drawer.
 * The id from the screen state is looked up on the open level first, then among the recent items.
 * close and leave write back through change, and an open drawer takes the focus to its close
 * button.
 */
import { useEffect, useRef, type RefObject } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import { useAppearance } from '../../kit/look/useAppearance';
import { useLittleRoomForLetters, useNarrow } from '../../kit/page/useNarrow';
import { isContainer } from '../model/objects';
import { selectedId, selectionCleared, type Path, type ScreenState } from '../model/screenState';
import type { ItemActions } from '../useItemActions';
import type { RowFocus } from '../useRowFocus';

interface DetailsInputs extends Pick<ItemActions, 'recent'>, Pick<RowFocus, 'toRow'> {
  readonly state: ScreenState;
  readonly change: (next: (last: ScreenState) => ScreenState) => void;
  /** The open level's. */
  readonly items: readonly RepositoryItem[];
  readonly treeShown: boolean;
}

export interface Details {
  /** The chosen item. */
  readonly item: RepositoryItem | undefined;
  /** The level that it lies on. */
  readonly path: Path;
  readonly narrow: boolean;
  /** In a narrow window: the details lie over the page. */
  readonly drawerOpen: boolean;
  readonly closeRef: RefObject<HTMLButtonElement | null>;
  readonly close: () => void;
  /** Answers whether there was anything to leave. */
  readonly leave: () => boolean;
}

/** The chosen item, and the panel that tells of it. */
export function useDetails({ state, change, items, treeShown, recent, toRow }: DetailsInputs): Details {
  const { fontSize, sidebar } = useAppearance();
  const littleRoom = useLittleRoomForLetters();
  // All four must hold together before a window that is not narrow in itself is treated as narrow.
  const isCrowded = littleRoom && treeShown && fontSize !== 'standard' && sidebar === 'expanded';
  const narrow = useNarrow() || isCrowded;
  const closeRef = useRef<HTMLButtonElement>(null);
  const id = selectedId(state);
  const here = items.find((item) => item.id === id && !isContainer(item));
  const opened = here ? undefined : recent.find(({ item }) => item.id === id);
  const item = here ?? opened?.item;
  // If the chosen item can no longer be found, the drawer is shut even though state.drawerOpen is
  // still true.
  const drawerOpen = narrow && state.drawerOpen && item !== undefined;

  useEffect(() => {
    if (drawerOpen) closeRef.current?.focus();
  }, [drawerOpen]);

  const close = () => {
    // A narrow window keeps the choice and just shuts the drawer; in a wide one closing clears the
    // choice.
    change((last) => (narrow ? { ...last, drawerOpen: false } : selectionCleared(last)));
    toRow(id);
  };
  const leave = () => {
    if (!item) return false;
    if (drawerOpen) close();
    else change(selectionCleared);
    return true;
  };
  // A recent item brings its own path, as it may lie on another level than the open one.
  return { item, path: opened?.path ?? state.path, narrow, drawerOpen, closeRef, close, leave };
}
