import { signIn, startApp, type RunningApp } from '../runningApp';
import type { Rows } from './rows';

const MiB = 1024 * 1024;

/** A file that is sent piece by piece, so that it takes no memory here. */
function largeFile(size: number): Response {
  const piece = Buffer.alloc(64 * 1024, 'Tovilo');
  // The same 64 KiB piece is sent again whenever the reader asks for more, 3,200 times for 200
  // MiB. Sizes should be multiples of the piece, since the last one is not cut.
  let left = size;
  const body = new ReadableStream({
    pull: (stream) => {
      stream.enqueue(piece);
      left -= piece.length;
      if (left <= 0) stream.close();
    },
  });
  return new Response(body, {
    headers: { 'Content-Type': 'video/mp4', 'Content-Disposition': 'attachment; filename=Aufzeichnung.mp4' },
  });
}

const memoryOf = ({ app }: RunningApp): Promise<number> => app.evaluate(() => process.memoryUsage().rss);

export const rows: Rows = {
  // What the main process needs beyond its usual memory while it saves 200 MB.
  'files.memory': {
    unit: 'MB',
    runs: 3,
    prepare: async () => {
      const running = await startApp();
      const { page, servers } = running;
      await signIn(running);
      const file = { name: 'Aufzeichnung.mp4', mediaType: 'video/mp4', data: new Uint8Array(1) };
      const inside = [{ kind: 'file' as const, title: 'Aufzeichnung', file }];
      const { refId } = servers.world.repository.add({ kind: 'fold', title: 'Aufzeichnungen', inside });
      const value = async (): Promise<number> => {
        servers.faults.add('target=file_', { kind: 'answer', answer: () => largeFile(200 * MiB) });
        const before = await memoryOf(running);
        let most = before;
        let saved: number | undefined;
        const download = page
          .evaluate((folder) => window.api.downloadFolder(folder, crypto.randomUUID()), refId)
          .then((answer) => (saved = answer.ok ? (answer.data.files[0]?.fileSizeBytes ?? 0) : 0));
        // `saved` doubles as the signal to stop, so a failed download sets it to 0: the loop ends
        // and the check below throws. The peak is the highest reading, not an exact maximum.
        while (saved === undefined) most = Math.max(most, await memoryOf(running));
        await download;
        if (saved !== 200 * MiB) throw new Error('The file was not saved whole.');
        return (most - before) / MiB;
      };
      return { value, close: running.close };
    },
  },
};
