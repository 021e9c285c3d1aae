/** What a page tells the runtime. */
export type FromPage =
  | { readonly kind: 'invoke'; readonly id: number; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: 'send'; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: 'close' }
  | { readonly kind: 'audible'; readonly on: boolean }
  | { readonly kind: 'full-screen'; readonly on: boolean }
  | { readonly kind: 'may-go-full-screen'; readonly id: number };

/** What the runtime tells a page. */
export type ToPage =
  | { readonly kind: 'answer'; readonly id: number; readonly value: unknown }
  | { readonly kind: 'failure'; readonly id: number; readonly message: string }
  | { readonly kind: 'event'; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: 'visible'; readonly on: boolean };
