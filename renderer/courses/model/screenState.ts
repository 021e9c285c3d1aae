import type { RepositoryItem } from '../../../bridge/courses';
import type { FolderStep } from '../../../bridge/navigation';
import type { SortOrder } from './itemOrder';

export type Path = readonly FolderStep[];

/** How the courses are looked at. The empty path is the trainee's own courses. */
export interface ScreenState {
  readonly path: Path;
  /** The item chosen on each level, by the level's ref id. */
  readonly selection: ReadonlyMap<string, string>;
  readonly rootQuery: string;
  /** These three belong to the open level. */
  readonly query: string;
  readonly order: SortOrder;
  readonly onlyNew: boolean;
  readonly view: 'list' | 'grid';
  /** In a narrow window: the details lie over the list. */
  readonly drawerOpen: boolean;
  /** The file that is shown on a page of its own. */
  readonly file: RepositoryItem | null;
  /** The levels that are unfolded in the tree, each by its `placeOf`. */
  readonly expanded: ReadonlySet<string>;
}

export const atStart: ScreenState = {
  path: [],
  selection: new Map(),
  rootQuery: '',
  query: '',
  order: 'name-asc',
  onlyNew: false,
  view: 'list',
  drawerOpen: false,
  file: null,
  expanded: new Set(),
};

/** The open level's ref id; undefined among the trainee's courses. */
export const openLevel = ({ path }: Pick<ScreenState, 'path'>): string | undefined => path.at(-1)?.refId;

/** Names a place in the tree. A course that others list stands in several, and each is unfolded for itself. */
export const placeOf = (path: Path): string => path.map(({ refId }) => refId).join('/');

export function navigated(state: ScreenState, path: Path): ScreenState {
  const next: ScreenState = {
    ...state,
    path,
    drawerOpen: false,
    file: null,
    expanded: new Set([...state.expanded, ...path.map((_, at) => placeOf(path.slice(0, at + 1)))]),
  };
  if (openLevel(next) === openLevel(state)) return next;
  return { ...next, query: atStart.query, order: atStart.order, onlyNew: atStart.onlyNew };
}

/** A choice with the pointer also opens the details of a narrow window. */
export function selected(state: ScreenState, itemId: string, byPointer: boolean): ScreenState {
  const level = openLevel(state);
  if (level === undefined) return state;
  return { ...state, selection: new Map(state.selection).set(level, itemId), drawerOpen: byPointer };
}

export function selectionCleared(state: ScreenState): ScreenState {
  const selection = new Map(state.selection);
  selection.delete(openLevel(state) ?? '');
  return { ...state, selection, drawerOpen: false };
}

export const fileShown = (state: ScreenState, file: RepositoryItem): ScreenState => ({
  ...state,
  file,
  drawerOpen: false,
});

export const fileLeft = (state: ScreenState): ScreenState => ({ ...state, file: null });

export const selectedId = (state: ScreenState): string | undefined => state.selection.get(openLevel(state) ?? '');

export const searchReset = (state: ScreenState): ScreenState =>
  state.path.length > 0 ? { ...state, query: '', onlyNew: false } : { ...state, rootQuery: '' };

export function levelToggled(state: ScreenState, path: Path): ScreenState {
  const place = placeOf(path);
  const expanded = new Set(state.expanded);
  if (!expanded.delete(place)) expanded.add(place);
  return { ...state, expanded };
}
