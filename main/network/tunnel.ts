import http from 'node:http';
import https from 'node:https';
import type { Socket } from 'node:net';
import tls, { type ConnectionOptions, type TLSSocket } from 'node:tls';

const answersWithinMs = 10_000;

/** Whatever went wrong, nothing has reached the target: its code says so, as that of a closed port does. */
const unreached = (message: string, cause?: unknown): Error =>
  Object.assign(new Error(message, { cause }), { code: 'ECONNREFUSED' });

/** A connection to `target` ("zudirav.test:443") through a proxy. What else the proxy answers is a failure, never a page. */
export function openTunnel(proxy: string, target: string): Promise<Socket> {
  return new Promise((resolve, reject) => {
    const { hostname, port, protocol } = new URL(proxy);
    const { request } = protocol === 'https:' ? https : http;
    const asked = request({
      host: hostname.replace(/^\[|\]$/g, ''),
      port: port || (protocol === 'https:' ? 443 : 80),
      method: 'CONNECT',
      path: target,
      headers: { Host: target },
      agent: false,
      timeout: answersWithinMs,
    });
    asked.on('connect', ({ statusCode = 0 }, socket: Socket, early) => {
      if (statusCode !== 200) {
        socket.destroy();
        reject(unreached(`The network's proxy refused the connection with status ${statusCode}.`));
        return;
      }
      socket.setTimeout(0);
      if (early.length > 0) socket.unshift(early);
      resolve(socket);
    });
    asked.on('timeout', () => asked.destroy(new Error("The network's proxy does not answer.")));
    asked.on('error', (failure) => reject(unreached(failure.message, failure)));
    asked.end();
  });
}

/**
 * Encrypts a tunnel, and hands it on once both sides know each other: Node breaks a request off when something has
 * already arrived on its new connection, as the site's greeting has where the proxy is near.
 */
export function secured(options: ConnectionOptions, withinMs: number): Promise<TLSSocket> {
  return new Promise((resolve, reject) => {
    const socket = tls.connect(options);
    const overdue = setTimeout(() => socket.destroy(new Error('The site does not answer.')), withinMs);
    socket.once('secureConnect', () => {
      clearTimeout(overdue);
      resolve(socket);
    });
    // Stays: until the request takes the connection over, nobody else hears how it fails.
    socket.on('error', (failure: Error) => reject(unreached(failure.message, failure)));
    socket.once('close', () => {
      clearTimeout(overdue);
      reject(unreached('The site closed the connection.'));
    });
  });
}
