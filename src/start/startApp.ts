/*
 * Builds the platform from the awaited service and the device facilities, then hands it to the
 * reporter, the shared values, the REST service and the store in turn. The caller gets the app
 * back without waiting for the stored state to be restored.
 */
import { AppState } from 'react-native';
import { webVersion } from '@/core/logging/versions';
import { ApiService } from '@/core/rest/apiService';
import { isInProduction } from '@/core/shared/configuration';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { createAppStore } from '@/core/store/createAppStore';
import { DeviceKind } from '@/core/vocabulary';
import { watchAccount } from '@/operations/account';
import { clipboard } from '@/platform/clipboard/clipboard';
import { createDevice } from '@/platform/device/device';
import { createLinks } from '@/platform/links/links';
import { createNetwork } from '@/platform/network/network';
import { createPreviews } from '@/platform/previews/previews';
import { createShares } from '@/platform/shares/shares';
import { createShortcuts } from '@/platform/shortcuts/shortcuts';
import { createDeviceStorage } from '@/platform/storage/deviceStorage';
import type { Platform } from '@/platform/types';
import { createService } from './createService';
import { createReportFilter } from './reportFilter';

export interface App extends ReturnType<typeof createAppStore> {
  readonly platform: Platform;
}

/** Makes the outside facilities and the store, once for the life of the app. */
export async function startApp(): Promise<App> {
  // Awaited first, because its fields are spread into the platform, among them the reporter,
  // server and app used below.
  const service = await createService();
  const platform: Platform = {
    ...service,
    device: createDevice({ bundleId: 'app.zentimo.mobile', buildNumber: webVersion.BUILD_NUMBER }),
    storage: createDeviceStorage(),
    network: createNetwork(),
    links: createLinks(),
    previews: createPreviews(),
    shares: createShares(),
    shortcuts: createShortcuts(),
    clipboard,
  };
  const { info } = platform.device;
  platform.reporter.init({
    environment: isInProduction() ? 'prod' : 'staging',
    release: `${info.bundleId}@${info.version}+${info.buildNumber}`,
    dist: info.buildNumber,
    enableAutoSessionTracking: true,
    beforeSend: createReportFilter(),
  });
  ShareCodeValues.loggingTools = {
    Sentry: platform.reporter,
    Platform: info,
    DeviceInfo: info,
    device: DeviceKind.MOBILE,
    getFirebase: () => platform.app,
  };
  ApiService.connect(platform.server);
  const { store, persistor } = createAppStore(platform);
  // The account is watched only after the restore, so that restored state can't land on top of
  // what the watching brings.
  void persistor.whenRestored.then(() => store.dispatch(watchAccount()));
  // An app that leaves the screen, or a page that closes, may not come back.
  AppState.addEventListener('change', (state) => {
    // Both inactive and background count as leaving. A failed flush is dropped, as nothing here
    // waits for it.
    if (state !== 'active') persistor.flush().catch(() => {});
  });
  return { platform, store, persistor };
}
