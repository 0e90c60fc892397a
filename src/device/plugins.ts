import type { PluginListenerHandle } from '@capacitor/core';

/** Takes back what was registered. */
export type Stop = () => void;

interface Bridge {
  PluginHeaders?: { name: string; methods: { name: string }[] }[];
}

/** A phone lists the services it offers on the page before the first script runs. */
export function hasPlugin(name: string, method?: string): boolean {
  const bridge = (globalThis as { Capacitor?: Bridge }).Capacitor;
  const header = bridge?.PluginHeaders?.find(plugin => plugin.name === name);
  return header !== undefined && (!method || header.methods.some(offered => offered.name === method));
}

/** Plugins are loaded when first used, so an event may be given up before it was ever listened to. */
export function listening(handle: Promise<PluginListenerHandle>): Stop {
  handle.catch(() => undefined);
  return () => void handle.then(listener => listener.remove()).catch(() => undefined);
}
