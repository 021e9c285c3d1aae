// The PDF reader wants these while it loads, and uses them only to draw. An installed app has none of them.
class Undrawn {
  readonly drawn = false;
}

for (const name of ['DOMMatrix', 'ImageData', 'Path2D']) {
  if (!(name in globalThis)) Object.assign(globalThis, { [name]: Undrawn });
}

// It also warns of that with every start; errors are still told.
console.warn = () => undefined;
