import { nativeImage, type NativeImage } from 'electron';
import small from './tray/16.png?inline';
import at125 from './tray/20.png?inline';
import at150 from './tray/24.png?inline';
import at200 from './tray/32.png?inline';
import at300 from './tray/48.png?inline';

const pictures = [
  [1, small],
  [1.25, at125],
  [1.5, at150],
  [2, at200],
  [3, at300],
] as const;

/** The icon beside the clock, drawn for its size: Windows makes a smudge of a large one. */
export function trayIcon(scaleFactor: number): NativeImage {
  const [, address] = pictures.find(([scale]) => scale >= scaleFactor) ?? [0, at300];
  return nativeImage.createFromDataURL(address);
}
