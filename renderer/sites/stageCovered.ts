/** Fine enough for whatever the window lays over a site: no menu and no toast is smaller. */
const [across, down] = [96, 24];

/** Whether something of the window lies over the stage. A site is drawn above the page and would hide it. */
export function stageCovered(stage: Element): boolean {
  const { left, top, right, bottom, width, height } = stage.getBoundingClientRect();
  if (width < 8 || height < 8) return false;
  const isForeign = (x: number, y: number): boolean => {
    const topmost = document.elementFromPoint(x, y);
    return topmost !== null && !stage.contains(topmost);
  };
  for (let y = top + 4; y < bottom - 2; y += down) {
    for (let x = left + 4; x < right - 2; x += across) if (isForeign(x, y)) return true;
    // Toasts stand there.
    if (isForeign(right - 6, y)) return true;
  }
  return false;
}
