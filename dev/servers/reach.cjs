// Leads this process's own https connections for the local names (*.test) to the local servers and trusts their
// certificate. Chromium's connections are led by its switches; Node's know none. `electron -r` loads this file with
// the servers' port and certificate in TOVILO_SERVERS; tests call `reachServers` themselves.
const tls = require('node:tls');

const isLocal = (host) => typeof host === 'string' && host.endsWith('.test');

exports.reachServers = ({ port, certificate }) => {
  const connect = tls.connect;
  const lead = (options, ...rest) => {
    const name = options?.servername || options?.host;
    if (!isLocal(name) && !isLocal(options?.host)) return connect.call(tls, options, ...rest);
    const led = { ...options, host: '127.0.0.1', port, servername: name, ca: certificate };
    return connect.call(tls, led, ...rest);
  };
  tls.connect = lead;
  return () => {
    if (tls.connect === lead) tls.connect = connect;
  };
};

if (process.env.TOVILO_SERVERS) exports.reachServers(JSON.parse(process.env.TOVILO_SERVERS));
