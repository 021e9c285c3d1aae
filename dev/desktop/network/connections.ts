import { createHash, X509Certificate } from 'node:crypto';
import http from 'node:http';
import https from 'node:https';
import { Duplex } from 'node:stream';
import tls from 'node:tls';
import { openTunnel } from '../../../main/network/tunnel';
import type { CommandLine } from '../app/commandLine';

interface Place {
  readonly host: string;
  readonly port: number;
}

const matches = (pattern: string, host: string): boolean =>
  pattern.startsWith('*') ? host.endsWith(pattern.slice(1)) : host === pattern;

/** Where the browser's switch `host-resolver-rules` ("MAP *.test:443 127.0.0.1:4000, …") leads an address. */
export function leadTo(rules: string, { host, port }: Place): Place {
  for (const rule of rules.split(',')) {
    const [verb, from = '', to = ''] = rule.trim().split(/\s+/);
    const [name = '', onlyPort] = from.split(':');
    if (verb !== 'MAP' || !matches(name, host) || (onlyPort && Number(onlyPort) !== port)) continue;
    const [newHost = host, newPort] = to.split(':');
    return { host: newHost, port: Number(newPort ?? port) };
  }
  return { host, port };
}

/** The proxy that the browser's switch `proxy-server` names ("127.0.0.1:8080"), as an address. */
export function proxyOf(commandLine: CommandLine): string | undefined {
  const named = commandLine.getSwitchValue('proxy-server');
  return named === '' || named.includes('://') ? named || undefined : `http://${named}`;
}

/** The fingerprint by which the switch `ignore-certificate-errors-spki-list` names a certificate's key. */
function keyOf(socket: tls.TLSSocket): string {
  const { publicKey } = new X509Certificate(socket.getPeerCertificate().raw);
  return createHash('sha256')
    .update(publicKey.export({ type: 'spki', format: 'der' }))
    .digest('base64');
}

type Connected = (error: Error | null, socket: Duplex) => void;

/** Hands out a connection only when its certificate is good, or its key is one that the switch names. */
class TrustingAgent extends https.Agent {
  constructor(private readonly commandLine: CommandLine) {
    // A resumed session would show no certificate.
    super({ keepAlive: true, maxCachedSessions: 0 });
  }

  override createConnection(options: https.RequestOptions, connected: Connected): undefined {
    const proxy = proxyOf(this.commandLine);
    if (proxy === undefined) {
      this.#secure(tls.connect({ ...(options as tls.ConnectionOptions), rejectUnauthorized: false }), connected);
      return;
    }
    openTunnel(proxy, `${options.host}:${options.port}`).then(
      (socket) =>
        this.#secure(tls.connect({ servername: options.host ?? '', socket, rejectUnauthorized: false }), connected),
      (error: unknown) => connected(Object.assign(error as Error, { code: 'EPROXY' }), new Duplex()),
    );
  }

  #secure(socket: tls.TLSSocket, connected: Connected): void {
    const failed = (error: Error): void => connected(error, socket);
    socket.once('error', failed);
    socket.once('secureConnect', () => {
      socket.off('error', failed);
      const trusted = this.commandLine.getSwitchValue('ignore-certificate-errors-spki-list').split(',');
      if (socket.authorized || trusted.includes(keyOf(socket))) {
        connected(null, socket);
        return;
      }
      socket.destroy();
      connected(new Error('net::ERR_CERT_AUTHORITY_INVALID'), socket);
    });
  }
}

interface Request {
  readonly method: string;
  readonly headers: http.OutgoingHttpHeaders;
  readonly signal?: AbortSignal;
}

/** The connections of one session, which obey the browser's switches for hosts and certificates. */
export class Connections {
  readonly #secure: https.Agent;
  readonly #plain = new http.Agent({ keepAlive: true });

  constructor(private readonly commandLine: CommandLine) {
    this.#secure = new TrustingAgent(commandLine);
  }

  open(url: URL, request: Request): http.ClientRequest {
    const secure = url.protocol === 'https:';
    const asked = { host: url.hostname, port: Number(url.port || (secure ? 443 : 80)) };
    // As in the browser, it is the proxy that looks for the host.
    const isFound = secure && proxyOf(this.commandLine) !== undefined;
    const rules = this.commandLine.getSwitchValue('host-resolver-rules');
    const { host, port } = isFound ? asked : leadTo(rules, asked);
    const options = { ...request, host, port, path: url.pathname + url.search };
    if (!secure) return http.request({ ...options, agent: this.#plain });
    return https.request({ ...options, agent: this.#secure, servername: url.hostname });
  }

  closeAll(): void {
    this.#secure.destroy();
    this.#plain.destroy();
  }
}
