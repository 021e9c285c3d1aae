import type { Rectangle } from 'electron';
import type { PageRect, ScreenMeasure } from './pageScripts';

/** What the bridge shows. Sizes inside the picture are the picture's own pixels. */
export interface BridgeScreen {
  readonly picture: Uint8Array;
  /** The window's content on the screen, in the screen's pixels. */
  readonly content: Rectangle;
  readonly bar?: { readonly place: Rectangle; readonly radius: number } | undefined;
  readonly fill: string;
  readonly background: string;
  readonly corners: 'square' | 'round';
  /** The window's number in the system, as digits. */
  readonly handle?: string | undefined;
  /** Where the endless bar stood when the picture was taken, in milliseconds of its cycle. */
  readonly phase: number;
  readonly takenAt: number;
  /** The brand mark's halo: the picture at its brightest, and where the pulse stood. */
  readonly glow?:
    { readonly picture: Uint8Array; readonly place: Rectangle; readonly phase: number | undefined } | undefined;
  /** The title bar's buttons, which the system draws over the page. */
  readonly caption?: { readonly colour: string; readonly width: number; readonly height: number } | undefined;
}

/** The window that the picture was taken of. */
export interface PicturedWindow {
  /** Its content on the screen, in the screen's pixels. */
  readonly content: Rectangle;
  /** The content's width as the app counts it: a display may be scaled. */
  readonly width: number;
  readonly maximized: boolean;
  readonly handle: Buffer;
  /** The title bar's buttons, where the system draws them over the page. */
  readonly titleBar: { readonly symbolColor?: string; readonly height?: number } | undefined;
}

interface Pictures {
  readonly picture: Uint8Array;
  readonly takenAt: number;
  /** With the pulse at its brightest. */
  readonly bright: Uint8Array | undefined;
}

const captionButtonWidth = 46;

/** The colour as #rrggbb in small letters, or the other one. */
export const hexColor = (colour: unknown, otherwise: string): string =>
  typeof colour === 'string' && /^#[0-9a-f]{6}$/i.test(colour) ? colour.toLowerCase() : otherwise;

function digitsOf(handle: Buffer): string | undefined {
  if (handle.length >= 8) return String(handle.readBigUInt64LE());
  return handle.length >= 4 ? String(handle.readUInt32LE()) : undefined;
}

/** From what was measured in the page to what is shown on the screen. */
export function bridgeScreen(
  measure: ScreenMeasure,
  { content, handle, maximized, titleBar, width }: PicturedWindow,
  { bright, picture, takenAt }: Pictures,
): BridgeScreen {
  const scale = content.width / measure.width;
  const scaled = (rect: PageRect): Rectangle => ({
    x: rect.left * scale,
    y: rect.top * scale,
    width: rect.width * scale,
    height: rect.height * scale,
  });
  const bar = measure.track && scaled(measure.track);
  const buttons = content.width / width;
  return {
    picture,
    takenAt,
    content,
    bar: bar && bar.width >= 4 && bar.height >= 1 ? { place: bar, radius: measure.radius * scale } : undefined,
    fill: hexColor(measure.fill, '#5b6ef5'),
    background: hexColor(measure.background, '#111114'),
    corners: maximized ? 'square' : 'round',
    handle: digitsOf(handle),
    phase: measure.phase,
    glow:
      measure.glow && bright ? { picture: bright, place: scaled(measure.glow), phase: measure.glowPhase } : undefined,
    caption: titleBar && {
      colour: titleBar.symbolColor ?? '',
      width: captionButtonWidth * buttons,
      height: (titleBar.height ?? 0) * buttons,
    },
  };
}
