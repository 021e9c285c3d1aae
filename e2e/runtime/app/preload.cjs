/**
 * Lets a page call the main process and see how files and values cross the context bridge into the
 * preload.
 */
const { contextBridge, ipcRenderer, webUtils } = require('electron');

contextBridge.exposeInMainWorld('probe', {
  echo: (...values) => ipcRenderer.invoke('echo', ...values),
  pathOf: (file) => webUtils.getPathForFile(file),
  countOf: (files) => [files.length, Object.values(files).length],
  fail: () => ipcRenderer.invoke('fail'),
  heard: (listener) => ipcRenderer.on('told', (_event, ...values) => listener(...values)),
});
