import { registerPlugin, type PluginListenerHandle } from '@capacitor/core';
import { listening, type Stop } from '../plugins';
import type { PushData, PushHandlers } from '../push';

/** Huawei's push service; the native part wraps the maker's library, which only its own registry hands out. */
export interface HuaweiPushPlugin {
  /** The answer comes as a "token" event, and so does every later change. */
  requestToken(): Promise<void>;
  addListener(event: 'token', run: (event: { token: string }) => void): Promise<PluginListenerHandle>;
  /** A notification that opened the app, with the extra data of its message; the one that started it is kept for the first listener. */
  addListener(event: 'opened', run: (event: { data: PushData }) => void): Promise<PluginListenerHandle>;
}

const HuaweiPush = registerPlugin<HuaweiPushPlugin>('HuaweiPush');

export function start(handlers: PushHandlers): Stop {
  const stops = [
    HuaweiPush.addListener('token', ({ token }) => token && handlers.token(token)),
    HuaweiPush.addListener('opened', ({ data }) => handlers.message(data, true)),
  ].map(listening);
  void HuaweiPush.requestToken().catch(() => undefined);
  return () => stops.forEach(stop => stop());
}
