/* eslint-disable @typescript-eslint/no-explicit-any -- each service knows its own options */

/** The methods of one plugin, as its native half would answer them. */
export type Service = Record<string, (options: any) => unknown>;

export interface Call {
  service: string;
  method: string;
  options?: any;
}

type Listener = (event: unknown) => void;
export type Tell = (service: string, event: string, data?: unknown) => void;

/** Events that started the app, or might have, wait for whoever listens first. */
const kept = ['App.appUrlOpen', 'PushNotifications.pushNotificationActionPerformed'];

/** What a native method is refused with. */
export function refusal(message: string, code?: string): Error {
  return Object.assign(new Error(message), { code });
}

/**
 * Stands where a phone's web view has its bridge to the native side, so that the plugins run their own code.
 * Gives back the way to send them events, which the services have a use for as well.
 */
export function addBridge(
  platform: 'android' | 'ios',
  log: Call[],
  offer: (tell: Tell) => Record<string, Service>,
): Tell {
  const listeners = new Map<string, { event: string; listener: Listener }>();
  const waiting: { event: string; data: unknown }[] = [];
  let calls = 0;
  const bridge = { postMessage: () => undefined };
  const page = window as unknown as Record<string, any>;
  if (platform === 'android') page.androidBridge = bridge;
  else page.webkit = { messageHandlers: { bridge } };

  const tell: Tell = (service, name, data = {}) => {
    const event = `${service}.${name}`;
    const told = [...listeners.values()].filter(each => each.event === event);
    for (const { listener } of told) listener(data);
    if (told.length === 0 && kept.includes(event)) waiting.push({ event, data });
  };
  const services = offer(tell);

  page.Capacitor = Object.assign(page.Capacitor ?? {}, {
    PluginHeaders: Object.entries(services).map(([name, methods]) => ({
      name,
      methods: [
        ...Object.keys(methods).map(method => ({ name: method, rtype: 'promise' })),
        { name: 'addListener', rtype: 'callback' },
        { name: 'removeListener', rtype: 'callback' },
      ],
    })),
    async nativePromise(service: string, method: string, options?: any) {
      log.push({ service, method, options });
      // Nothing passes a real bridge but plain data.
      const given = options === undefined ? {} : JSON.parse(JSON.stringify(options));
      return services[service]![method]!(given);
    },
    nativeCallback(service: string, method: string, options: any, listener: Listener) {
      if (method === 'removeListener') return void listeners.delete(options.callbackId);
      const id = String(++calls);
      const event = `${service}.${options.eventName}`;
      listeners.set(id, { event, listener });
      for (const early of waiting.filter(each => each.event === event)) {
        waiting.splice(waiting.indexOf(early), 1);
        listener(early.data);
      }
      return id;
    },
  });
  return tell;
}
