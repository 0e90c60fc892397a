import { isPhone } from './platform';
import { listening, type Stop } from './plugins';

export type ConnectionType = 'unknown' | 'ethernet' | 'wifi' | '2g' | '3g' | '4g' | 'cellular' | 'none';

interface PageConnection {
  type?: string;
  effectiveType?: string;
}

function cellular(): ConnectionType {
  const { effectiveType } = (navigator as { connection?: PageConnection }).connection ?? {};
  return effectiveType === '2g' || effectiveType === '3g' || effectiveType === '4g' ? effectiveType : 'cellular';
}

export async function connectionType(): Promise<ConnectionType> {
  if (isPhone()) {
    const { Network } = await import('@capacitor/network');
    const status = await Network.getStatus().catch(() => ({ connectionType: 'unknown' as const }));
    return status.connectionType === 'cellular' ? cellular() : status.connectionType;
  }
  if (!navigator.onLine) return 'none';
  const type = (navigator as { connection?: PageConnection }).connection?.type;
  if (type === 'cellular') return cellular();
  return type === 'wifi' || type === 'ethernet' ? type : 'unknown';
}

/** Tells when the phone, or the browser, loses its connection and gets one back. */
export function onConnectionChange(change: (connected: boolean) => void): Stop {
  if (isPhone()) {
    let last = true;
    return listening(
      import('@capacitor/network').then(({ Network }) => {
        // Who begins to listen without a connection is to be told of the first one.
        void Network.getStatus().then(
          ({ connected }) => (last = connected),
          () => undefined,
        );
        return Network.addListener('networkStatusChange', ({ connected }) => {
          // From Wi-Fi to a mobile network is a change to the phone, not to us.
          if (connected !== last) change(connected);
          last = connected;
        });
      }),
    );
  }
  const online = () => change(true);
  const offline = () => change(false);
  addEventListener('online', online);
  addEventListener('offline', offline);
  return () => {
    removeEventListener('online', online);
    removeEventListener('offline', offline);
  };
}
