import { readFileSync } from 'node:fs';

const { TOVILO_ADDRESSES: addresses = '', TOVILO_BRIDGE: bridge } = process.env;
const { update } = JSON.parse(readFileSync(addresses, 'utf8'));

/**
 * What electron-builder makes of a build for people; docs/commands.md says how to run it.
 * @type {import('electron-builder').Configuration}
 */
export default {
  appId: 'de.tovilo.desktop',
  directories: { output: 'out/installers' },
  files: ['package.json', 'out/main/**', 'out/preload/**', 'out/renderer/**', '!**/*.map', '!**/licences.md'],
  // The build holds all it needs: no package is installed or copied.
  beforeBuild: () => false,
  extraFiles: [
    { from: 'out/main/licences.md', to: 'licences/program.md' },
    { from: 'out/renderer/licences.md', to: 'licences/window.md' },
    { from: 'docs/data-licences.md', to: 'licences/data.md' },
    // It is copied into the window's files as it is, so their notes do not name it.
    { from: 'node_modules/pdfjs-dist/wasm', to: 'licences', filter: 'LICENSE*OPENJPEG' },
  ],
  // Shows a picture of the window while an update installs. Without it an update goes on all the same.
  extraResources: bridge ? [{ from: bridge, to: 'tovilo-update-bridge.exe' }] : [],
  electronFuses: {
    // Without it the packaged page can't load its own scripts.
    grantFileProtocolExtraPrivileges: true,
    // Cookies are sign-ins: a copy of the data folder must not open them. Once on, it has to stay on.
    enableCookieEncryption: true,
    // Started as bare Node, with a debugger or with other code, the program would open them all the same.
    runAsNode: false,
    enableNodeOptionsEnvironmentVariable: false,
    enableNodeCliInspectArguments: false,
    onlyLoadAppFromAsar: true,
  },
  // Where the installed app looks for its updates.
  publish: { provider: 'generic', url: `${update}/tovilo/` },
  win: { icon: 'main/app/window/icon.png', target: ['nsis', 'portable'] },
  nsis: {
    // An update whose file has a blank in its name is refused.
    artifactName: '${productName}-Setup-${version}.${ext}',
    // It would ask for an administrator where Windows refuses an update's installer; a "No" then counts as its start.
    packElevateHelper: false,
  },
  portable: {
    artifactName: '${productName}-Portable-${version}.${ext}',
    // A folder of its own for each start: a shared one is emptied first, also under an app that runs from it.
    unpackDirName: true,
  },
};
