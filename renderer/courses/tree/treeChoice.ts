const storageKey = 'tovilo_material_tree';

/** Whether the tree was shown the last time. */
export function storedTree(): boolean {
  try {
    return localStorage.getItem(storageKey) === 'shown';
  } catch {
    return false;
  }
}

export function storeTree(shown: boolean): void {
  try {
    localStorage.setItem(storageKey, shown ? 'shown' : 'hidden');
  } catch {
    // It then holds for this visit only.
  }
}
