const rate = 8000;

/** A quiet, even tone of so many seconds. */
export function wavOf(seconds: number): Uint8Array<ArrayBuffer> {
  const length = seconds * rate;
  const bytes = new Uint8Array(44 + length);
  const view = new DataView(bytes.buffer);
  const write = (at: number, text: string): void => bytes.set(Buffer.from(text), at);
  write(0, 'RIFF');
  view.setUint32(4, 36 + length, true);
  write(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  // Bare samples of one channel, a byte each.
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, rate, true);
  view.setUint32(28, rate, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  write(36, 'data');
  view.setUint32(40, length, true);
  for (let at = 0; at < length; at++) bytes[44 + at] = 128 + 20 * Math.sin((at * 2 * Math.PI * 220) / rate);
  return bytes;
}
