import type { KeyboardInputEvent } from 'electron';
import type { Protocol } from '../chromium/devtools';

export interface Rectangle {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Where in a page somebody wants a menu. */
export interface MenuPlace {
  readonly x: number;
  readonly y: number;
  readonly isEditable: boolean;
  readonly selection: string;
  /** A password shows and gives away nothing. */
  readonly isSecret: boolean;
}

export interface Press {
  readonly type: 'mouseDown' | 'rawKeyDown' | 'touchEnd';
  readonly modifiers: 'isautorepeat'[];
}

/** What a page tells the runtime. */
export type FromPage =
  | { readonly kind: 'invoke'; readonly id: number; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: 'send'; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: 'close' }
  /** The page is about to be left. */
  | { readonly kind: 'leaving'; readonly objects: boolean }
  | { readonly kind: 'audible'; readonly on: boolean }
  | { readonly kind: 'full-screen'; readonly on: boolean }
  /** Somebody presses something in the page. */
  | { readonly kind: 'pressed'; readonly press: Press }
  | { readonly kind: 'menu'; readonly at: MenuPlace }
  | { readonly kind: 'mouse'; readonly view: number; readonly input: Protocol.Input.dispatchMouseEventParameters }
  | { readonly kind: 'key'; readonly view: number; readonly input: Protocol.Input.dispatchKeyEventParameters }
  | { readonly kind: 'may-go-full-screen'; readonly id: number }
  | {
      readonly kind: 'may-press';
      readonly id: number;
      readonly key: string;
      readonly modifiers: KeyboardInputEvent['modifiers'];
    }
  | { readonly kind: 'file-paths'; readonly id: number; readonly name: string };

/** What the runtime tells a page. */
export type ToPage =
  | { readonly kind: 'answer'; readonly id: number; readonly value: unknown }
  | { readonly kind: 'failure'; readonly id: number; readonly message: string }
  | { readonly kind: 'event'; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: 'visible'; readonly on: boolean }
  /** Asks whether the page may be left. */
  | { readonly kind: 'leave' }
  | {
      readonly kind: 'view';
      readonly view: number;
      /** None while the view is hidden. */
      readonly place: Rectangle | undefined;
      readonly picture: Uint8Array<ArrayBuffer> | undefined;
    };
