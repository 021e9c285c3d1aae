import type { Line } from './line';
import type { Rectangle, ToPage } from './messages';
import { passInput } from './viewInput';

type Show = Extract<ToPage, { kind: 'view' }>;

/** A view's picture on the page, and where it is while it is seen. */
export interface PaintedView {
  readonly canvas: HTMLCanvasElement;
  place: Rectangle | undefined;
}

/** Paints the view over the page. A canvas needs no leave from the page's content policy, as an image would. */
async function paint({ canvas }: PaintedView, { place, picture }: Show): Promise<void> {
  const { x = 0, y = 0, width = 0, height = 0 } = place ?? {};
  Object.assign(canvas.style, {
    position: 'fixed',
    zIndex: '2147483647',
    pointerEvents: 'none',
    display: place ? 'block' : 'none',
    left: `${x}px`,
    top: `${y}px`,
    width: `${width}px`,
    height: `${height}px`,
  });
  if (!picture) return;
  const image = await createImageBitmap(new Blob([picture]));
  canvas.width = image.width;
  canvas.height = image.height;
  canvas.getContext('2d')?.drawImage(image, 0, 0);
}

/** Shows the window's views on its page; only in a real window do they get what a person does there. */
export function showViews(line: Line, isRealWindow: boolean): void {
  const views = new Map<number, PaintedView>();
  line.listen((message) => {
    if (message.kind !== 'view') return;
    if (views.size === 0 && isRealWindow) passInput(line, views);
    const view = views.get(message.view) ?? { canvas: document.createElement('canvas'), place: undefined };
    view.place = message.place;
    if (!view.canvas.isConnected) {
      view.canvas.ariaHidden = 'true';
      document.documentElement.append(view.canvas);
    }
    views.set(message.view, view);
    void paint(view, message);
  });
}
