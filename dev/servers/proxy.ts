import { createServer } from 'node:http';
import { connect, type AddressInfo, type Socket } from 'node:net';
import type { Servers } from '.';

/** A company's proxy: the only way to the local servers for whoever is told nothing else of them. */
export interface Proxy {
  readonly address: string;
  /** Where it was asked to connect to, in the order of arrival. */
  readonly asked: string[];
  /** What it answers; with `silent` nothing at all. */
  mood: 'connects' | 'refuses' | 'silent';
  /** Breaks every connection that it holds. */
  readonly drop: () => void;
  readonly close: () => Promise<void>;
}

export async function startProxy({ port }: Pick<Servers, 'port'>): Promise<Proxy> {
  const sockets = new Set<Socket>();
  const follow = (socket: Socket): void => {
    sockets.add(socket);
    socket.on('close', () => sockets.delete(socket)).on('error', () => socket.destroy());
  };
  const drop = (): void => {
    for (const socket of sockets) socket.destroy();
  };
  const server = createServer((_request, response) => response.writeHead(501).end());
  server.on('connection', follow);
  server.on('connect', ({ url = '' }, client: Socket) => {
    proxy.asked.push(url);
    if (proxy.mood === 'silent') return;
    if (proxy.mood === 'refuses') {
      const page = '<html><body>Bitte melden Sie sich am Proxy an.</body></html>';
      client.end(`HTTP/1.1 407 Proxy Authentication Required\r\nContent-Length: ${page.length}\r\n\r\n${page}`);
      return;
    }
    const site = connect(port, '127.0.0.1', () => {
      client.write('HTTP/1.1 200 Connection established\r\n\r\n');
      site.pipe(client).pipe(site);
    });
    follow(site);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const proxy: Proxy = {
    address: `127.0.0.1:${(server.address() as AddressInfo).port}`,
    asked: [],
    mood: 'connects',
    drop,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        drop();
      }),
  };
  return proxy;
}
