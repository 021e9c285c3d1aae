/** A stored file that keeps only what a real one would: the value as text, read back by the reader. */
export class StoredAsText<Value> {
  text: string | undefined;

  constructor(private readonly parse: (data: unknown) => Value | undefined) {}

  read(): Promise<Value | undefined> {
    return Promise.resolve(this.text === undefined ? undefined : this.parse(JSON.parse(this.text)));
  }

  async transaction(change: (value: Value | undefined) => Value, guard: () => void): Promise<void> {
    const old = await this.read();
    guard();
    const value = change(old);
    await Promise.resolve();
    guard();
    this.text = JSON.stringify(value);
  }

  remove(): Promise<void> {
    this.text = undefined;
    return Promise.resolve();
  }
}
