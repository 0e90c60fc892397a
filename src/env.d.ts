/// <reference types="vite/client" />

/** True in builds that can be started as a simulated phone. */
declare const __SIMULATED_PHONE__: boolean;

interface ImportMetaEnv {
  readonly VITE_CENTRAL_SERVICE: string;
  readonly VITE_INTERNET_PROBE: string;
  readonly VITE_INTERNET_PROBE_WORD: string;
  readonly VITE_STORE_LOOKUP: string;
  readonly VITE_STORE_NUMBER: string;
  readonly VITE_PUBLIC_PORTAL: string;
  readonly VITE_GEOCODING: string;
  readonly VITE_TIME_SERVICE: string;
  readonly VITE_MAP_TILES: string;
  readonly VITE_MAP_CREDIT: string;
}
