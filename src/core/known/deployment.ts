/** Addresses outside the company's back office, set for each build in the `.env` files. */
export const deployment = {
  /** The maker's central service: maintenance notices and store versions. */
  centralService: import.meta.env.VITE_CENTRAL_SERVICE,
  /** A public site that answers with 200, and the word by which its address is known again. */
  internetProbe: import.meta.env.VITE_INTERNET_PROBE,
  internetProbeWord: import.meta.env.VITE_INTERNET_PROBE_WORD,
  /** The app store's version lookup, and the app's number there. */
  storeLookup: import.meta.env.VITE_STORE_LOOKUP,
  storeNumber: import.meta.env.VITE_STORE_NUMBER,
  /** The maker's public pages for users of the app, such as the privacy policy. */
  publicPortal: import.meta.env.VITE_PUBLIC_PORTAL,
  /** Public services that know the address, and the time, at a position. */
  geocoding: import.meta.env.VITE_GEOCODING,
  timeService: import.meta.env.VITE_TIME_SERVICE,
  /** The address of a map's tiles with {z}, {x} and {y}, and the line with which their owner wants to be named. */
  mapTiles: import.meta.env.VITE_MAP_TILES,
  mapCredit: import.meta.env.VITE_MAP_CREDIT,
  /** Typed as a user id, it fetches a sign-in background from the maker's own back office. Off without a code. */
  backgroundCode: import.meta.env.VITE_BACKGROUND_CODE ?? '',
  backgroundSource: import.meta.env.VITE_BACKGROUND_SOURCE ?? '',
  /** The one company whose users choose language and encryption of a payslip in a sheet. None when empty. */
  payslipPopupClientCode: import.meta.env.VITE_PAYSLIP_POPUP_CLIENT_CODE ?? '',
};
