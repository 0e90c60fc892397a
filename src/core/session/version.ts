import { AppRoot, addState } from '@/AppRoot';
import { isPhone, platform } from '@/device/platform';
import { post, postTo } from '../office/backOffice';
import { deployment } from '../known/deployment';
import { popupUpdateVersion } from '../screens/dialogs';
import { listOf, numberOf, textOf, type Sent } from '../values/replies';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The store holds a newer app than the one installed. */
    NewVersionAvailable: boolean;
  }
}

addState({ NewVersionAvailable: false });

/** A dotted version, compared part by part: 10.0 is above 9.9, and 9.0 below 9.0.0. */
export class VersionApp {
  private readonly parts: number[];

  constructor(text: string) {
    this.parts = text.split('.').map(Number);
  }

  compareTo(other: VersionApp): 1 | 0 | -1 {
    for (const [position, part] of this.parts.entries()) {
      const against = other.parts[position];
      if (against === undefined) return 1;
      // A part that is no number, as in "9.x", is neither above nor below any other.
      if (part > against) return 1;
      if (part < against) return -1;
    }
    return this.parts.length < other.parts.length ? -1 : 0;
  }
}

/** The version that the phone's store holds; empty when it cannot be learnt. */
async function storeVersion(): Promise<string> {
  const options = { timeout: 10_000 };
  if (platform() === 'ios') {
    const address = `${deployment.storeLookup}?id=${encodeURIComponent(deployment.storeNumber)}`;
    const found = await postTo<Sent<{ resultCount: number; results: { version: string }[] }>>(address, {}, options);
    return numberOf(found?.resultCount) === 1 ? textOf(listOf(found?.results)[0]?.version) : '';
  }
  const versions = await postTo<Sent<Record<'Plenara_Android' | 'Veltro_Android', string>>>(
    `${deployment.centralService}handler/CheckVersion.ashx`,
    {},
    options,
  );
  return textOf(AppRoot.AppConfig?.application === 'Plenara' ? versions?.Plenara_Android : versions?.Veltro_Android);
}

/** Asks the back office whether an update is due. A failure of any kind counts as none. */
export async function checkVersion(): Promise<boolean> {
  const reply = await post<Sent<{ CheckVersion: string }>>(
    'K5/SysHandler/MobileMaintenance.ashx',
    { IsLocal: AppRoot.IsLocal },
    // A sign-in waits for it.
    { timeout: 10_000 },
  ).catch(() => null);
  if (!reply?.CheckVersion) return false;
  AppRoot.VersionUpdate = reply.CheckVersion;
  return reply.CheckVersion === 'Y' || reply.CheckVersion === 'F';
}

/** Shows the update prompt when the phone's store already holds something newer than what is installed. */
export async function offerUpdate(): Promise<void> {
  if (!isPhone()) return;
  const offered = await storeVersion().catch(() => '');
  if (!offered || new VersionApp(offered).compareTo(new VersionApp(AppRoot.VersionPublish)) !== 1) return;
  AppRoot.NewVersionAvailable = true;
  await popupUpdateVersion();
}
