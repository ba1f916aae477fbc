/*
 * Installs the bridge in the page's own world, with the start-up info, the channel names and a
 * transport over Electron's IPC.
 */
import { contextBridge, ipcRenderer } from 'electron';
import { IPC } from '#contracts/desktop/bridge.ts';
import { installBridge, type Transport } from '#desktop/bridge/bridge.ts';
import { readInfo } from '#desktop/bridge/info-argument.ts';

/**
 * Turns "Error invoking remote method 'save': TypeError: No room" into "No room".
 */
const FAILURE_PREFIX = /^Error invoking remote method '[^']*': (?:\w*Error: )?/;

// Only the bridge's closure holds these functions, and no IPC event object ever crosses over.
const transport: Transport = {
  invoke: (channel, ...args) =>
    ipcRenderer.invoke(channel, ...args).catch((failure: Error) => {
      throw new Error(failure.message.replace(FAILURE_PREFIX, ''));
    }),
  send: (channel, ...args) => ipcRenderer.send(channel, ...args),
  subscribe: (channel, listener) => void ipcRenderer.on(channel, (_, event) => listener(event)),
};

// The function crosses over as source text, so `installBridge` can use nothing but its arguments
// and the page's globals.
contextBridge.executeInMainWorld({
  func: installBridge,
  args: [readInfo(process.argv), IPC, transport],
});
