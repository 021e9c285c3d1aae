import type { WebFrameMain as Official } from 'electron';
import type { DevToolsSession } from '../chromium/devtools';
import { uncarried } from '../session/schemes';
import type { PartOf } from '../partOf';

/** A frame as the app sees it: its address comes from the browser, not from the page. */
export class Frame implements PartOf<Official, 'parent' | 'top'> {
  url = '';

  constructor(readonly parent: Frame | null = null) {}

  get origin(): string {
    return URL.canParse(this.url) ? new URL(this.url).origin : 'null';
  }

  get top(): Frame {
    return this.parent?.top ?? this;
  }
}

interface ContextOwner {
  readonly frameId: string;
  /** Whether the page's own scripts run there. */
  readonly isDefault: boolean;
}

/** Which frame a message from the page comes from. */
export class Frames {
  readonly main = new Frame();
  /** Where scripts of the page's main frame run at the moment. */
  mainContext: number | undefined;
  readonly #frames = new Map<string, Frame>();
  readonly #contexts = new Map<number, string>();

  follow(mainFrameId: string, page: DevToolsSession): void {
    this.#frames.set(mainFrameId, this.main);
    page.on('Page.frameAttached', ({ frameId, parentFrameId }) => {
      this.#frames.set(frameId, new Frame(this.#frames.get(parentFrameId)));
    });
    page.on('Page.frameDetached', ({ frameId, reason }) => {
      if (reason === 'remove') this.#frames.delete(frameId);
    });
    page.on('Page.frameNavigated', ({ frame }) => this.#moved(frame.id, frame.url));
    page.on('Page.navigatedWithinDocument', ({ frameId, url }) => this.#moved(frameId, url));
    page.on('Runtime.executionContextCreated', ({ context }) => {
      const { frameId, isDefault } = context.auxData as unknown as ContextOwner;
      this.#contexts.set(context.id, frameId);
      if (isDefault && frameId === mainFrameId) this.mainContext = context.id;
    });
    page.on('Runtime.executionContextDestroyed', ({ executionContextId }) => {
      this.#contexts.delete(executionContextId);
    });
  }

  has(id: string): boolean {
    return this.#frames.has(id);
  }

  ofContext(context: number): Frame | undefined {
    return this.#frames.get(this.#contexts.get(context) ?? '');
  }

  #moved(id: string, url: string): void {
    const frame = this.#frames.get(id);
    if (frame) frame.url = uncarried(url);
  }
}
